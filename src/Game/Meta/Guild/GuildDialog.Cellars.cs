/*
 * Runs the cellars tab of the guild dialog, where members fight to bring the guild points and
 * unlock rewards. GetActivity puts the current activity into Logic.currentActivity and then has
 * GetGuildFile fetch what the members did in it into Logic.guildFile; ShowCellars keeps the
 * cellars hidden until both are there. The chosen cellar lives in the list adapter, from which
 * ShowChosenCellar, Fight and StartBattle read it. Fight and ShowRewards go through TellWhyNot
 * first, because the rest of them relies on a running activity and a guild. FollowWeeks asks for
 * the activity again once its stop time has passed.
 */
using System.Collections;
using Varrowmede.Battle;
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Guild.Logic;
using Varrowmede.Meta.Shop;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Protocol.Api;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Guild;

/// <content>The cellars: where to fight, what it brings the guild, and who has brought most.</content>
public sealed partial class GuildDialog
{
    /// <summary>
    /// The pause between two requests in FollowWeeks. Without it the loop would ask again at once,
    /// as the old activity still counts as over until the reply replaces it.
    /// </summary>
    private const float SecondsToAskAgain = 5;

    private static GuildActivityInfo? Activity => Logic.currentActivity;

    /// <summary>What the guild has won for all its members and is still good.</summary>
    private static IEnumerable<BuffInfo> Buffs
    {
        get
        {
            // The text holds an encoded message that is parsed anew whenever the property is read.
            // No file or an empty text gives no buffs, and a buff whose ExpireTime equals the
            // server time still counts.
            var shared = Logic.guildFile?.PublicInfo;
            return string.IsNullOrEmpty(shared)
                ? []
                : KProto.Parse<GuildFilePublic>(shared).BuffInfo.Values
                    .Where(buff => buff.BuffId > 0 && buff.ExpireTime >= TimeUtils.ServerTimestamp);
        }
    }

    private void SetupCellars()
    {
        var cellars = view.guildActivity;
        // Buffs are read out of the guild file, so a change of buff means fetching that file
        // again.
        GetEventComp().Listen<GameEvents.OnGuildBuffChanged>(GetGuildFile);
        cellars.adapter.Chosen = ShowChosenCellar;
        GameUtils.AddListener(cellars.btnBefore, () => cellars.adapter.Turn(-1));
        GameUtils.AddListener(cellars.btnNext, () => cellars.adapter.Turn(1));
        GameUtils.AddListener(cellars.fightButton.button, Fight);
        GameUtils.AddListener(cellars.rewardButton, ShowRewards);
        // The price is shown as payable whatever energy the player has; a lack of it comes out in
        // StartBattle, which then offers to buy more.
        cellars.fightButton.ShowPrice(BattleUtils.GetCostEnergy(GameMode.Dungeon, GuildLogic.ActivityEvent), canPay: true);
    }

    /// <summary>The hall may stay open while a new week begins.</summary>
    private IEnumerator FollowWeeks()
    {
        while (true)
        {
            // Without an activity the comparison with null is false, so the loop rests until
            // GetActivity has been called from elsewhere and has stored one.
            yield return Wait.Until(() => MyGuild != null && Activity?.StopTime <= TimeUtils.ServerTimestamp);
            GetActivity();
            yield return Wait.Seconds(SecondsToAskAgain);
        }
    }

    private void GetActivity() => Logic.GetGuildActivity(
        (_, reply) =>
        {
            Logic.currentActivity = GuildLogic.FindCellars(reply);
            GetGuildFile();
            // A cellar is picked just for a list that is still empty. Later replies leave the list
            // alone, so the player's choice isn't moved under his hands.
            if (Activity != null && !view.guildActivity.adapter.IsFilled)
                view.guildActivity.adapter.UpdateChapterInfo(FindCellar(Activity));
            Redraw();
        },
        this);

    /// <summary>Asks what the members have done in this season.</summary>
    private void GetGuildFile()
    {
        // The file belongs to one guild, activity and period, so there is nothing to ask for until
        // the guild and the activity are known. GetActivity therefore stores the activity before
        // it calls this.
        if (MyGuild is not { } guild || Activity is not { } activity)
            return;

        Logic.GetGuildFile(
            guild.GuildId, activity.Id, activity.Period, (isAnswered, reply) =>
            {
                // An unanswered request keeps the file that was there, and the tab goes on showing
                // it.
                if (!isAnswered)
                    return;

                Logic.guildFile = reply!.GuildFile;
                Player.Guild.TryDeclareActivityInfo(guild.GuildId, activity.Id, activity.Period);
                Player.Guild.RefreshActivityInfo(guild.GuildId, activity.Id, activity.Period);
                Redraw();
            },
            this);
    }

    /// <summary>The cellar where the player fought last, or else the hardest one that he is strong enough for.</summary>
    private static int FindCellar(GuildActivityInfo activity)
    {
        var cellars = KTableManager.GetChapter().GetChaptersByMode(GameMode.Dungeon);
        // The last cellar counts if it was fought in this same period and is still in the list;
        // otherwise the choice goes by power.
        if (Player.Guild.CloneGuildPrivateByActivityId(activity.Id, out var last) && last!.Period == activity.Period
            && cellars.Any(cellar => cellar.Id == last.LastDungeonChapterId))
            return KTableManager.GetChapterByID(last.LastDungeonChapterId)!.Index;

        // The pick is the cellar before the first one that is too hard. With recommended powers of
        // 100, 200 and 300 at indexes 0, 1 and 2, a power of 250 finds index 2 and gives 1; a
        // power of 50 finds index 0 and stays at 0; a power of 400 finds none and gives the last,
        // 2.
        var tooHard = cellars.FirstOrDefault(cellar => cellar.RecommendPower >= Player.GetPlayerPower());
        return tooHard == null ? cellars.Count - 1 : Math.Max(0, tooHard.Index - 1);
    }

    private void ShowCellars(GuildInfoSimple guild)
    {
        var cellars = view.guildActivity;
        // GetStandings reads the guild file without a check, so everything below the early return
        // depends on this test. While a request is running the notice about the opening time stays
        // hidden too, as it isn't yet known whether the cellars are open.
        var isOpen = Activity != null && Logic.guildFile != null;
        view.openTime.SetActive(currentTab == Tab.Activity && !isOpen && !IsLoading);
        cellars.Node.SetActive(currentTab == Tab.Activity && isOpen);
        if (!cellars.Node.ActiveSelf)
            return;

        var standings = GetStandings(guild);
        // If the player isn't in the list, Find returns an empty pair, whose score is 0.
        var myScore = standings.Find(standing => standing.Member.UserId == Player.UserId).Score;
        cellars.timeLeft.Value = DateUtils.FormatFixedDuration(Activity!.StopTime - TimeUtils.ServerTimestamp);
        KLocalizeLabel.SetText(cellars.personalScore, "TID_CODE_GUILD_POINT_PERSONAL", GameUtils.ToLocalizedString(myScore, "N0"));
        GameUtils.CreateWithTemplate(standings, cellars.fighterItem, cellars.fighters, (standing, row, place) =>
            row.Show(standing.Member, standing.Score, place));
        ShowChosenCellar();
        ShowBuff();

        Player.Guild.AllDungeonRewardIsCollected(Activity.Id, standings.Sum(standing => standing.Score), out var isCollectable);
        // The dot needs points of the player's own, because ShowRewards turns away a member who
        // has brought none.
        cellars.rewardIcon.SetActive(isCollectable && myScore > 0);
    }

    /// <summary>Who has brought how many points, the most first; of equals the stronger one.</summary>
    private static List<(GuildMemberInfo Member, int Score)> GetStandings(GuildInfoSimple guild)
    {
        // Callers must make sure that the guild file is there. Starting from the members rather
        // than from the notes keeps those who haven't fought in the list, with 0 points, and
        // leaves out notes of people who aren't members.
        var noted = Logic.guildFile!.PrivateInfo;
        return
        [
            .. guild.MemberInfo
                .Select(member => (member, Score: noted.TryGetValue(member.UserId, out var note) ? GuildLife.ScoreOf(note) : 0))
                .OrderByDescending(standing => standing.Score).ThenByDescending(standing => standing.member.GetPower()),
        ];
    }

    private void ShowChosenCellar()
    {
        // Called by the adapter on a new choice and by ShowCellars on a redraw, which can come
        // before any cellar is chosen.
        if (view.guildActivity.adapter.SelectedChapter is not { } cellar)
            return;

        var power = GameUtils.ToLocalizedString(cellar.RecommendPower, "N0");
        if (Player.GetPlayerPower() < cellar.RecommendPower)
            power = GameUtils.Localization("TID_CODE_RED_TEXT", power);
        KLocalizeLabel.SetText(
            view.guildActivity.recommendPower, "TID_UI_CELLAR_POWER", power, GameUtils.ToLocalizedString(Player.GetPlayerPower(), "N0"));
        view.guildActivity.btnBefore.Node.SetActive(cellar.Index > 0);
        view.guildActivity.btnNext.Node.SetActive(!cellar.IsFinalChapter);
    }

    private void ShowBuff()
    {
        var cellars = view.guildActivity;
        // The label has room for one buff and takes the first that is still good, while
        // StartBattle sends the ids of all of them. An id that is missing from the table shows a
        // factor of 1.
        var buff = Buffs.FirstOrDefault();
        cellars.nodeDoubleScore.SetActive(buff != null);
        if (buff == null)
            return;

        KLocalizeLabel.SetText(
            cellars.doubleScore, "TID_UI_CELLAR_MORE_POINTS", KTableManager.GetGuildDungeonEventByID(buff.BuffId)?.EventParamA ?? 1);
        cellars.doubleScoreRemain.Value = DateUtils.FormatChangingDuration(buff.ExpireTime - TimeUtils.ServerTimestamp);
    }

    /// <summary>Says why the player can do nothing in the cellars now; false when nothing speaks against it.</summary>
    private bool TellWhyNot()
    {
        // The order matters: the second test reads the activity and the guild, so a closed
        // activity has to be caught first. That test refuses a player whose record for this same
        // period belongs to another guild; a record of an earlier period doesn't hold him back.
        if (!Logic.IsActivityValid(Activity))
            GameUtils.Prompt("TID_CODE_DUNGEON_CLOSED_TIPS");
        else if (Player.Guild.CloneGuildPrivateByActivityId(Activity!.Id, out var record) && record!.Period == Activity.Period
            && record.BelongGuildId != MyGuild!.GuildId)
            GameUtils.Prompt("TID_UI_GUILD_DUNGEON_DENY_TIPS");
        else
            return false;

        return true;
    }

    private void ShowRewards()
    {
        if (TellWhyNot())
            return;

        // the gifts of last week come first
        if (Player.Guild.TryDeclareActivityInfo(MyGuild!.GuildId, Activity!.Id, Activity.Period).Period != Activity.Period)
        {
            // The player's own record is still of another period. The reply to this request
            // declares and refreshes it for the current one, so a later press can get past this
            // point.
            GetGuildFile();
            GameUtils.Prompt("TID_TIPS_GUILD_SEVER_ERROR");
            return;
        }

        var standings = GetStandings(MyGuild);
        // Rewards go by the sum of all members' points, while the test below looks at the player's
        // own.
        var points = standings.Sum(standing => standing.Score);
        if (standings.Exists(standing => standing.Member.UserId == Player.UserId && standing.Score < 1))
            GameUtils.Prompt("TID_UI_REWARD_CHECK_DENY_TIPS");
        else if (Player.Guild.AllDungeonRewardIsCollected(Activity.Id, points, out _))
            GameUtils.Prompt("TID_UI_DUNGEON_NO_MORE_REWARD_TIPS");
        else
            new MainDungeonRewardDialog(MyGuild.GuildId, Activity, points).Open();
    }

    private void Fight()
    {
        if (TellWhyNot())
            return;

        // With the daily challenges used up the player may still fight, but has to agree to get no
        // drops.
        if (Player.Guild.DungeonChallengeDailyIsValid(Activity!.Id))
            StartBattle(withoutDrops: false);
        else
            OfferBattleWithoutDrops();
        Player.Guild.SelectedGuildDungeon(Activity.Id, view.guildActivity.adapter.SelectedChapter!.Id);
    }

    private void OfferBattleWithoutDrops() => KCommonMessageDialog.Create(
        null, "TID_CODE_GUILD_DUNGEON_WARN_DESC", canCloseByMask: false, canCloseByBackKey: false,
        (answer, box) =>
        {
            // The box can't be dismissed by the mask or the back key, so the answer comes from one
            // of its two buttons. Either closes it, and green alone starts the battle.
            box.CloseDialog();
            if (answer == ButtonName.BTN_GREEN)
                StartBattle(withoutDrops: true);
        },
        overlay: false, ColoredButton.Create(ButtonName.BTN_BLUE, "TID_CODE_GUILD_DUNGEON_CANCEL"),
        ColoredButton.Create(ButtonName.BTN_GREEN, "TID_CODE_GUILD_DUNGEON_CONFIRM"));

    private void StartBattle(bool withoutDrops)
    {
        var args = new BattleEnterArgsDungeon
        {
            GuildId = MyGuild!.GuildId,
            ActivityId = Activity!.Id,
            Period = Activity.Period,
            NoDrop = withoutDrops,
            ChapterId = view.guildActivity.adapter.SelectedChapter!.Id,
            GuildBuffEventId = { Buffs.Select(buff => buff.BuffId) },
        };
        // The battle starts from the callback, not from the result that is returned. Of the
        // results, just the lack of energy is answered here.
        var result = Player.TryBeginFight(GameMode.Dungeon, GuildLogic.ActivityEvent, useTicket: false, _ =>
            GetEventComp().Send(GameEvents.StartBattle.Dungeon(args)));
        if (result.Is(CostOperation.Result.COST_NOT_ENOUGH))
            MainBuyEnergyDialog.ShowBuyEnergyDialog();
    }
}

/// <summary>
/// GuildDialog fills these parts and handles their buttons. The adapter also keeps the chosen
/// cellar, on which the power text, both arrows and the fight depend.
/// </summary>
public sealed class GuildActivityView : View
{
    public required DungeonListAdapter adapter;
    public required Button btnBefore, btnNext;
    public required Text recommendPower;
    public required Text timeLeft;
    public required ComplexButtonBinder fightButton;

    /// <summary>Leads to what the points of all unlock.</summary>
    public required Button rewardButton;

    /// <summary>The red dot.</summary>
    public required Node rewardIcon;

    /// <summary>A member has won more points for everybody, for a while.</summary>
    public required Node nodeDoubleScore;
    public required Text doubleScore;
    public required Text doubleScoreRemain;
    public required Text personalScore;
    public required Node fighters;
    public required GuildActivityMemberItemView fighterItem;
}

/// <summary>What a member has brought the guild: layout <c>guild/fighter</c>.</summary>
public sealed class GuildActivityMemberItemView : View
{
    /// <summary>One for each of the first places.</summary>
    public required List<Node> icons;
    public required Text txtPlace;
    public required Image portrait;
    public required Text memberName;
    public required Text score;

    /// <param name="place">From 0.</param>
    public void Show(GuildMemberInfo member, int points, int place)
    {
        for (var i = 0; i < icons.Count; i++)
            icons[i].SetActive(i == place);
        // The first places have an icon in place of a number. With three icons, place 2 lights the
        // third and leaves the text empty, while place 3 lights none and reads "4".
        txtPlace.Value = place < icons.Count ? "" : $"{place + 1}";
        portrait.Address = member.GetPortrait();
        memberName.Value = member.ShownName;
        score.Value = GameUtils.ToLocalizedString(points, "N0");
    }
}
