using System.Collections;
using Varrowmede.Battle.Dialogs;
using Varrowmede.Battle.Stats;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Protocol;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;

namespace Varrowmede.Battle.Scene.Modes;

/// <summary>A battle in the cellars of the player's guild. A card that he picks before each level decides how it goes.</summary>
public sealed class BattleGameDataDungeon : BattleGameDataChapterlike
{
    private BattleSerializedDataDungeon state = new();

    public override GameMode GameMode => GameMode.Dungeon;

    public override BattleSerializedDataChapter SerializedDataChapter => state.ChapterData;

    /// <summary>Only for the points: nothing is found, and no card is picked.</summary>
    public bool NoDrop => state.StartArgs.NoDrop;

    public KTableGuildDungeonEvent.Entry? Card => KTableManager.GetGuildDungeonEventByID(state.EventId);

    /// <summary>For whom the battle is fought.</summary>
    public BattleEnterArgsDungeon StartArgs => state.StartArgs;

    /// <summary>What the battle is worth to the guild, once it is over.</summary>
    public int Points => state.EventEnhancedPoint;

    protected override bool HasDrops => !NoDrop;

    public override BattleScene AttachScene(Node node) => node.Add<BattleSceneDungeon>();

    /// <summary>A saved battle goes on from the guild's own page, and only for the same guild and the same week.</summary>
    public override bool VerifyRestore(object occasion) => occasion is GameEvents.EventTryRestoreDungeonBattle { activity: var week } wish
        && wish.GuildId == state.StartArgs.GuildId
        && (week.Id, week.Period) == (state.StartArgs.ActivityId, state.StartArgs.Period);

    public override IEnumerable<(HeroPropertyType Property, float Value, string Source)>? GetExPropertiesEnhance() =>
        Card is { EventType: GuildDungeonEventType.EX_PROPERTY } card
        && Enum.TryParse<HeroPropertyType>(card.EventParamB, ignoreCase: true, out var property)
            ? [(property, card.EventParamA, "exproperty of dungeon event")]
            : null;

    /// <summary>A card is picked once for each level in which somebody is to be fought.</summary>
    public bool NeedsCard => !NoDrop && Map.HasMonster() && state.CardLevel != MapLevelId;

    public void PickCard(int id)
    {
        state.EventId = id;
        ReCalcHero();
    }

    /// <summary>The card has given everything: whoever comes back to this level finds it played.</summary>
    public void KeepCard()
    {
        state.CardLevel = MapLevelId;
        Save(LastSavePoint);
    }

    public override string Serialize() => KProto.FormatEnumAsInt(state);

    protected override GameClearInfo Record(bool success)
    {
        CountPoints();
        Player.Guild.TryDeclareActivityInfo(state);
        Player.Guild.AddDungeonClearReward(state, RewardList, out _);
        Player.Guild.AddTodayDungeonPoint(state);
        return new GameClearInfo(success, this, ReturnPage) { Rewards = [.. state.EventEnhancedRewards] };
    }

    protected override void DeserializeData(string text) => state = KProto.Parse<BattleSerializedDataDungeon>(text);

    /// <summary>A cellar alone is enough for a battle that is for nobody.</summary>
    protected override int ParseArgs(object? args)
    {
        state.StartArgs = args as BattleEnterArgsDungeon ?? new BattleEnterArgsDungeon { ChapterId = (int)args! };
        return state.StartArgs.ChapterId;
    }

    /// <summary>The further the better. Of several cards that raise the points the last one counts, and the hero's own is the last.</summary>
    private void CountPoints()
    {
        state.Point = state.EventEnhancedPoint = Chapter.GuildPointBase + MapLevelId * Chapter.GuildPointScale;
        foreach (var id in state.StartArgs.GuildBuffEventId.Append(state.EventId))
        {
            if (KTableManager.GetGuildDungeonEventByID(id) is { EventType: GuildDungeonEventType.ENHANCE_POINT } card)
                state.EventEnhancedPoint = (int)MathF.Floor(card.EventParamA * state.Point);
        }
    }
}

public sealed class BattleSceneDungeon : BattleSceneChapter
{
    protected override void CollectPreparations(BattleStartMode mode)
    {
        base.CollectPreparations(mode);
        AddFlow(SelectDungeonEvent());
    }

    private IEnumerator SelectDungeonEvent()
    {
        var data = (BattleGameDataDungeon)BattleGameData;
        if (!data.NeedsCard || Ui == null)
            yield break;

        yield return PauseIsClosed;
        var isPicked = false;
        new BattleCardSelectDialog(Pick).Open();
        yield return Wait.Until(() => isPicked);
        data.SaveHp(this);
        data.KeepCard();

        void Pick(int card)
        {
            // whoever gains health keeps his share of it
            var share = (float)PlayerHp / data.GetInt(PName.MaxHp);
            data.PickCard(card);
            Player!.Life!.FillHp(share, byValue: false);
            if (data.Card?.EventType == GuildDungeonEventType.EX_SKILL)
                PopUpSkillSelectDialog(BattleSkillDialog.Reason.DDUNGEN_EVENT, count: 1, () => isPicked = true, level: 0);
            else
                isPicked = true;
        }
    }
}
