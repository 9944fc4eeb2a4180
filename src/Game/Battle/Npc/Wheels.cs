/*
 * Fills, draws and turns three kinds of prize wheel on a shared base. Each prepares its prizes in
 * OnShow before it calls the base, draws them in Refresh and picks the winning place in Spin,
 * which has StartWheelRolate turn the wheel to it. PaidWheel keeps its prizes in the room's record
 * and settles the deal before the turn. The other two hold theirs in a field, leave Finish to the
 * callback and close the dialog when they have nothing to offer.
 */
using Varrowmede.Ability.Passives;
using Varrowmede.Battle.Scene;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Engine.Ui;
using Varrowmede.Platform;
using Varrowmede.Protocol;
using Varrowmede.Runtime.Events;
using Varrowmede.Util;

namespace Varrowmede.Battle.Npc;

/// <summary>
/// A wheel that turns as often as the hero pays. A prize is his, written down and replaced by another one before the wheel
/// turns, so nobody gains or loses by leaving meanwhile.
/// </summary>
[Layout("npc/wheel")]
public sealed class PaidWheel : NpcTalkTurntableList
{
    private static int Price => KTableUtil.GameConfigRl.GachaPrice;

    /// <summary>
    /// The first prizes and their replacements are drawn from this same pool.
    /// </summary>
    private int Pool => Npc.GetOptionParams(1)[0];

    private BattleRoomRecord Room => Rooms!.BattleGameDataRoguelike.GetCurrentRoomRecord();

    protected override void OnShow()
    {
        // An empty record means that this room has not rolled yet. Prizes already there are shown
        // again, so coming back gives no new roll.
        if (Room.SavedValues.Count == 0)
        {
            List<GameItem> prizes = [];
            Run.CreateNpcItemDrop(Pool, prizes);
            Room.Keep(prizes);
            Rooms!.KeepDeal();
        }

        base.OnShow();
    }

    protected override void Refresh()
    {
        purse.Show(Run);
        tryBtn.Node.SetActive(true);
        tryBtn.Show(Run, Price);
        KLocalizeLabel.SetText(txtRule, "TID_UI_NPC_WHEEL_RULE");
        // Draws from the record, so a replacement that Spin has written there appears only once
        // this runs again.
        Show(Room.SavedValues, (prize, place) => place.Show(new GameItem(prize.ItemId, prize.Count)));
    }

    protected override void Spin()
    {
        if (!Rooms!.Pay(Price))
            return;

        // The purse is drawn before the prize is handed over and again in the callback. Drawn in
        // between, it could give away a prize of coins.
        purse.Show(Run);
        var target = GameUtils.Rng.Next(Room.SavedValues.Count);
        var won = Room.SavedValues[target];
        // The prize is copied out first, since the next lines overwrite the entry. When no
        // replacement drops, the entry stays and can be won again.
        var prize = new GameItem(won.ItemId, won.Count);
        if (Run.CreateNpcEquipmentDrop(Pool) is { } next)
            (won.ItemId, won.Count) = (next.ItemId, next.Count);
        Rooms.HandOver(prize);
        Rooms.KeepDeal();
        Dialog.TrackDeal(Price);
        StartWheelRolate(target, () =>
        {
            purse.Show(Run);
            Dialog.ShowPrize(prize, () =>
            {
                Refresh();
                Dialog.LetLeave(true);
            });
        });
    }
}

/// <summary>The wheel of a chapter: one turn, for nothing.</summary>
[Layout("npc/wheel")]
public sealed class ChapterWheel : NpcTalkTurntableList
{
    private const int MostPrizes = 8;

    private IReadOnlyList<GameItem> prizes = [];

    protected override void OnShow()
    {
        var row = KTableManager.GetDropListByID(Run.Chapter.DropId);
        // Zip stops at the shorter column, and blanks go before Take counts, so they use up no
        // place. Ids 7, 0, 9 with counts 5, 3, 8 leave two prizes, of 5 and of 8.
        prizes = row == null
            ? []
            : [.. row.ItemId.Zip(row.Num, (id, count) => new GameItem(id, count)).Where(item => item.ItemId > 0).Take(MostPrizes)];
        // Max in Refresh throws on an empty list, so the base must not be reached without prizes.
        if (prizes.Count == 0)
        {
            Dialog.CloseDialog();
            return;
        }

        base.OnShow();

        // a film makes more of it
        KGameEventComponent.Create(Node).Listen<GameEvents.OnRewardedVideoAdClosed>(film =>
        {
            // This way to a turn does not go through the button, so it has to check by itself that
            // the button is still active.
            if (film is { slot: RvSlot.NPC, isRewarded: true } && tryBtn.Node.IsActive)
                Spin(KTableUtil.GameConfig.NpcRewardAdScale);
        });
    }

    protected override void Refresh()
    {
        ShowFree();
        var most = prizes.Max(prize => prize.Count);
        Show(prizes, (prize, place) => place.Show(prize, isBig: prize.Count == most));
    }

    protected override void Spin() => Spin(scale: 1);

    private void Spin(float scale)
    {
        var target = GameUtils.Rng.Next(prizes.Count);
        // The cast cuts off the fraction: 15 at a scale of 1.5 gives 22. The statistics get the
        // count before scaling, here 15.
        var prize = new GameItem(prizes[target].ItemId, (int)(prizes[target].Count * scale));
        Run.Statistics.ChapterTurntableCoinNum = prizes[target].Count;
        StartWheelRolate(target, () => Finish(prize));
    }
}

/// <summary>The wheel after a boss: skills and things in turn, one turn for nothing.</summary>
[Layout("npc/wheel")]
public sealed class BossWheel : NpcTalkTurntableList
{
    private const int OfEachKind = 3;

    /// <summary>
    /// In every place one half is null, and that tells Refresh and Spin which kind it is.
    /// </summary>
    private readonly List<(KTableSkill.Entry? Skill, GameItem? Thing)> rewardInfos = [];

    protected override void OnShow()
    {
        var (skills, things) = Roll(Run.Chapter);
        // The scarcer kind sets the size: 2 skills and 5 things fill 4 places. If one kind is
        // missing altogether, the list stays empty and the dialog closes.
        foreach (var (skill, thing) in skills.Zip(things).Take(OfEachKind))
            rewardInfos.AddRange([(skill, null), (null, thing)]);
        if (rewardInfos.Count == 0)
        {
            Dialog.CloseDialog();
            return;
        }

        base.OnShow();
    }

    protected override void Refresh()
    {
        ShowFree();
        // A skill counts as 0, so only things compete for the big look.
        var most = rewardInfos.Max(prize => prize.Thing?.Count ?? 0);
        Show(rewardInfos, (prize, place) =>
        {
            if (prize.Skill is { } skill)
                place.Show(skill);
            else
                place.Show(prize.Thing!, isBig: prize.Thing!.Count == most);
        });
    }

    protected override void Spin()
    {
        // Without a player or his life the comparison with null is false, so healing stays open.
        var isHealthy = Battle.Player?.Life?.CurrentHpPercentage >= 1;
        // Holds places, not rewards, because the wheel must be told where to stop. If place 0
        // heals and the hero has full health, drawing 0 lands on place 1.
        var open = Enumerable.Range(0, rewardInfos.Count)
            .Where(i => !(isHealthy && Res.LoadConfig(rewardInfos[i].Skill?.Id ?? 0) is CfgHeal)).ToList();
        if (open.Count == 0)
            return;

        var target = open[GameUtils.Rng.Next(open.Count)];
        var (skill, thing) = rewardInfos[target];
        StartWheelRolate(target, () =>
        {
            if (skill != null)
                Battle.OnSelectSkill(skill);
            Finish(thing);
        });
    }

    private (List<KTableSkill.Entry> Skills, List<GameItem> Things) Roll(KTableChapter.Entry chapter)
    {
        List<KTableSkill.Entry> skills = [];
        List<GameItem> things = [];
        for (var i = 0; i < chapter.BossTurntableDropId.Length; i++)
        {
            var (kind, id) = (chapter.BossTurntableDropType[i], chapter.BossTurntableDropId[i]);
            if (id == 0)
                continue;

            if (kind == "item")
            {
                Run.CreateNpcItemDrop(id, things);
            }
            else if (kind == "skill")
            {
                List<KTableSkill.Entry> found = [];
                Run.DropSkill(found, DropSkillTiming.NPC, id, chapter.BossTurntableDropNum[i]);
                skills.AddRange(found);
            }
        }

        // OnShow takes only the first pairs, so without shuffling the later entries of a long
        // table would never come up.
        GameUtils.Shuffle(skills);
        GameUtils.Shuffle(things);
        return (skills, things);
    }
}
