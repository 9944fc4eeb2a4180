using Varrowmede.Battle.Scene;
using Varrowmede.Data.Battle;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;

namespace Varrowmede.Battle.Npc;

/// <summary>The panel below a character, on which he makes his deal. Each kind of deal is one class and one layout.</summary>
public abstract class NpcTalkContent : View
{
    /// <summary>Where he stands, where his words appear and where one leaves, if not in their usual places.</summary>
    public Rect? speaker, words, exit;

    /// <summary>What lies behind him.</summary>
    public Node? backdrop;

    /// <summary>Seen while Enter makes the deal.</summary>
    public Node? payKey;

    /// <summary>Whether the player may go without a deal.</summary>
    public virtual bool CanLeave => true;

    /// <summary>Whether the panel itself shows who he is, or has no room for it.</summary>
    public virtual bool TellsName => false;

    /// <summary>What Enter, E and Space press, while it can be pressed; null: nothing.</summary>
    public virtual Button? ConfirmButton => null;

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
