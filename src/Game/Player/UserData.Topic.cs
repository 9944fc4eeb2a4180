using Varrowmede.Player.Season;
using Varrowmede.Player.Town;
using Varrowmede.Protocol;

namespace Varrowmede.Player;

// What the record holds beside its core, each topic by a class of its own. A new one is its line here.
public sealed partial class UserData
{
    public BattlePass BattlePass => field ??= new BattlePass(this);

    public ChapterChests ChapterChests => field ??= new ChapterChests(this);

    public DailyMission DailyMission => field ??= new DailyMission(this);

    public Equipment Equipment => field ??= new Equipment(this);

    public GuildLife Guild => field ??= new GuildLife(this);

    public LoginReward LoginReward => field ??= new LoginReward(this);

    public Lottery Lottery => field ??= new Lottery(this);

    public Offers Offers => field ??= new Offers(this);

    public Recipes Recipes => field ??= new Recipes(this);

    public Technologies Technologies => field ??= new Technologies(this);

    public Rebuilding Rebuilding => field ??= new Rebuilding(this);

    public TownEvents TownEvents => field ??= new TownEvents(this);

    public Workshop Workshop => field ??= new Workshop(this);

    /// <summary>
    /// A topic of the record: the rules over its part of it. Only topics see the record itself. Goods come and go
    /// through <see cref="Player"/>, and whatever else changes the record ends in <see cref="MarkDirty"/>.
    /// </summary>
    public abstract class Topic(UserData player)
    {
        protected UserData Player => player;

        /// <summary>The record as it is now. A login replaces it, so keep neither it nor a part of it.</summary>
        protected PBUserData Record => player.data;

        /// <summary>Ties all changes of goods in one operation together. Read it once, before the first.</summary>
        protected ulong NewGroup => player.NewGroup;

        protected void MarkDirty() => player.MarkDirty();
    }
}
