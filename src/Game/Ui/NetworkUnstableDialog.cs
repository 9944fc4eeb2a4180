using Varrowmede.Util;

namespace Varrowmede.Ui;

/// <summary>Stands on the screen while the line is bad, and gives up after a while.</summary>
public sealed class NetworkUnstableDialog : KGameDialogBase
{
    public void SetTimeout(float seconds, Action? onTimeout) => this.Delay(seconds, onTimeout);
}
