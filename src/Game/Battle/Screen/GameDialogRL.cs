using Varrowmede.Battle.Scene;
using Varrowmede.Engine;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Battle.Screen;

/// <summary>The screen on which a run is played.</summary>
public sealed class GameDialogRL : KGameDialogBase, IBattleScreen
{
    public BattleScene Scene { get; private set; } = null!;

    public override ResBar ResBarMask => ResBar.ResNone;

    public bool IsOnTop => KUIManager.Instance.GetTop() == this;

    /// <summary>Makes the battle's scene and begins.</summary>
    public void Init(BattleGameData data, bool restore)
    {
        Scene = data.AttachScene(new Node("battle"));
        Scene.Init(data, this);
        this.Delay(0, () =>
        {
            Scene.SetupMapAndStartBattle(BattleScene.BattleStartMode.NEW, restore);
            GetEventComp().Send(GameEvents.HideGameLoading.CreatebyReason("battle"));
        });
    }

    public override void OnBackKey() { }

    public void OnBattleFinished(bool succ) => Scene.ToMenu(new GameClearInfo(succ, Scene.BattleGameData, MainPageType.BATTLE));

    protected override void OnDestroy()
    {
        if (Scene is { IsAlive: true })
            Scene.Node.Destroy();
        base.OnDestroy();
    }
}
