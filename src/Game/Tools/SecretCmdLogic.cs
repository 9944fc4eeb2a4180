/*
 * Toggles a debug dialog on F1 unless the build is a production one, creating it at the first
 * press and keeping it for later ones.
 */
using Varrowmede.Engine.Input;
using Varrowmede.Runtime;
using Varrowmede.Tools.Commands;
using Varrowmede.Util;

namespace Varrowmede.Tools;

/// <summary>Opens the developers' console by F1. Players have none.</summary>
public sealed class SecretCmdLogic : KLogicBase
{
    private KCommonDebugDialog? console;

    protected override void OnUpdate()
    {
        if (!ProjectConfig.IS_PRODUCTION && Host.Input.WentDown(Key.F1))
            (console ??= KCommonDebugDialog.Create(Host.Root)).Toggle();
    }
}
