using Varrowmede.Battle.Dialogs;
using Varrowmede.Battle.Npc;
using Varrowmede.Battle.Scene;
using Varrowmede.Battle.Scene.Modes;
using Varrowmede.Data.Battle;
using Varrowmede.Ui;

namespace Varrowmede.Battle.Screen;

/// <summary>The screen of the battles in which the hero goes from level to level.</summary>
public sealed class GameDialogChapter : GameDialog, IBattleScreen
{
    public void SpeakTo(KTableNpc.Entry npc, Action? finished) => NpcTalkDialog.Show(npc, Scene!, finished);

    public override void OnBattleFinished(bool succ)
    {
        if (data is BattleGameDataEvent)
            new GameEventClearDialog(succ, (BattleSceneChapter)Scene!).Open();
        else
            base.OnBattleFinished(succ);
    }
}
