using Varrowmede.Battle.Npc;
using Varrowmede.Engine;
using Varrowmede.Util;
using static Varrowmede.Protocol.BasicBattleSerializedData.Types;

namespace Varrowmede.Battle.Scene;

/// <content>The state of a battle as a text, from which it goes on after the program was closed or killed.</content>
public abstract partial class BattleGameData
{
    /// <summary>No battle gives more of anything.</summary>
    private const int MostOfAReward = 100000;

    /// <summary>The points of a level in the order in which they are reached.</summary>
    private static readonly SavePoint[] savePointOrder =
    [
        SavePoint.TestOnly, SavePoint.EnterLevel, SavePoint.InitSkillFinished, SavePoint.MonsterClear, SavePoint.StoryFinished,
        SavePoint.SkillSelectionFinished, SavePoint.AllFinished,
    ];

    /// <summary>The file from which the battle would go on now. A hero who gets up again puts it back.</summary>
    internal string LastSave { get; set; } = "";

    public SavePoint LastSavePoint => BasicSerializedData.SavePoint;

    /// <summary>Whether this level is already further than a point, and need not do it again.</summary>
    public bool SavePointPassed(SavePoint point) =>
        Array.IndexOf(savePointOrder, LastSavePoint) >= Array.IndexOf(savePointOrder, point);

    public void SaveHp(BattleScene scene) =>
        (BasicSerializedData.Hp, BasicSerializedData.Jacket) = (scene.PlayerHp, scene.PlayerJacket);

    /// <summary>Writes the snapshot of this moment in place of the one before.</summary>
    public void Save(SavePoint point)
    {
        BasicSerializedData.SavePoint = point;
        if (!isGivenUp)
            LastSave = BattleSnapshot.Save(GameMode, SerializeNow());
    }

    /// <summary>Takes over a saved state. False, and a line in the log, when that makes no battle.</summary>
    /// <param name="isOver">Only the result of the battle is wanted.</param>
    public bool Load(string text, bool isOver = false)
    {
        try
        {
            DeserializeData(text);
            if (RewardList.Any(item => item.Count is < 0 or > MostOfAReward))
                throw new InvalidOperationException("the saved battle holds more than any battle gives.");

            npcEvents.AddRange(BasicSerializedData.NpcEvents.Select(NpcEvent.Create).OfType<NpcEvent>());
            origin = Player;
            fixedRandom = new FixedKeyRandom(BasicSerializedData.Rstate);
            OnRestore();
            ReCalcHero();
            LoadMap(restore: !isOver);

            // the save may be older than the last time that he stood up
            Statistics.ReviveCount = Math.Max(Statistics.ReviveCount, Player.BattleRevives);
            return true;
        }
        catch (Exception error)
        {
            Host.Current.Log.Error("battle", error);
            return false;
        }
    }

    /// <summary>Whether the saved battle still fits the occasion on which it is taken up.</summary>
    public virtual bool VerifyRestore(object occasion) => true;

    public abstract string Serialize();

    protected abstract void DeserializeData(string text);

    protected virtual void OnSave() { }

    private string SerializeNow()
    {
        BasicSerializedData.Rstate = fixedRandom.Seed;
        BasicSerializedData.NpcEvents.Clear();
        BasicSerializedData.NpcEvents.AddRange(npcEvents.Select(pending => pending.DataSource));
        OnSave();
        return Serialize();
    }

    /// <summary>Makes again what the state only describes. Throws when it describes nothing that can be.</summary>
    protected virtual void OnRestore() { }
}
