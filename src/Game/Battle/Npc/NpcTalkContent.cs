using Varrowmede.Battle.Scene;
using Varrowmede.Data.Battle;
using Varrowmede.Engine.Ui;

namespace Varrowmede.Battle.Npc;

/// <summary>The panel below a character, on which he makes his deal. Each kind of deal is one class and one layout.</summary>
public abstract class NpcTalkContent : View
{
    /// <summary>Whether the player may go without a deal.</summary>
    public virtual bool CanLeave => true;

    protected NpcTalkDialog Dialog { get; private set; } = null!;

    protected INPCDialogContentDataSource Npc { get; private set; } = null!;

    protected BattleScene Battle => Dialog.battle;

    protected BattleGameData Run => Battle.BattleGameData;

    public void Show(NpcTalkDialog dialog, INPCDialogContentDataSource npc)
    {
        (Dialog, Npc) = (dialog, npc);
        OnShow();
    }

    protected abstract void OnShow();
}
