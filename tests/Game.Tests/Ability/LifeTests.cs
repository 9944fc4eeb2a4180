/*
 * Follows a hit through Life: who may be hurt, how jacket and health share the loss, which events
 * are sent, and what can prevent death. The constructor sets a ghoul in a small room and waits
 * until it can be hurt. Hit lets the hero strike it. Hear listens for events about the ghoul and
 * notes their names in heard, so a test can compare the order or step in through the event. The
 * last two tests turn to the hero's own protection after a loss.
 */
using System.Numerics;
using Varrowmede.Ability;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Stats;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine.Scene;
using Varrowmede.Game.Tests.Battle;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Protocol.Api;
using Varrowmede.Runtime.Events;

namespace Varrowmede.Game.Tests.Ability;

public sealed class LifeTests : FightTest
{
    private readonly Creature ghoul;
    private readonly List<string> heard = [];

    public LifeTests()
    {
        Open("...", "...", "...");
        ghoul = Scene.CreateMonster(new Cell(1, 2), 1101)!;
        // A fresh monster cannot be hurt yet. Without this wait the hits in the tests would have
        // no effect.
        Tick(0.2f);
    }

    [Fact]
    public void A_hit_asks_then_hurts_then_kills()
    {
        // The first listener changes the damage in the event itself, so what follows sees 40
        // instead of 20.
        Hear<BattleEvents.ProcessDamage>(hit => hit.damage!.Scale(2));
        Hear<BattleEvents.TryGetDamageDirectReduce>();
        Hear<BattleEvents.DamageHappen>(hit => Assert.Equal(-40, hit.damage.HpChange));
        // This also holds for the killing blow, when 1 health is left: the real value stays 40 and
        // is not cut to what there was to lose.
        Hear<BattleEvents.OnHpLoss>(loss => Assert.Equal((-40, 40, Hero.BattleObjectId), (loss.value, loss.realValue, loss.sourceId)));
        Hear<BattleEvents.ProcessDie>();
        Hear<BattleEvents.OnBattleObjectDestroy>(end => Assert.Equal(DestroyBattleObjectReason.KILLED, end.reason));

        Hit(20);
        Assert.Equal(ghoul.Life!.MaxHp - 40, ghoul.Life.CurrentHp);
        Assert.Equal(["ProcessDamage", "TryGetDamageDirectReduce", "DamageHappen", "OnHpLoss"], heard);

        heard.Clear();
        ghoul.Life.SetCurrentHpImmediately(1);
        // Health set by hand is not booked as damage; the sum still holds just the first hit.
        Assert.Equal(40, Scene.Statistics.LevelDamage);
        Hit(20);
        // The second blow repeats the four names of the first, which are skipped. Dying comes
        // after the loss is told, and destruction after dying.
        Assert.Equal(["ProcessDie", "OnBattleObjectDestroy"], heard.Skip(4));
        Assert.Equal(BattleObject.State.DEAD, ghoul.BattleObjectState);
        Assert.Empty(Scene.Monsters);
    }

    [Theory]
    [InlineData(0.5f, 30, 100, 20)]
    [InlineData(0.1f, 30, 80, 0)]
    public void The_jacket_takes_a_hit_first(float jacketShare, int hit, int health, int jacket)
    {
        ghoul.Property!.Set(PName.MaxHp, 100);
        ghoul.Life!.FullHp();
        ghoul.Life.AddJacketByMaxHp(jacketShare);
        Hit(hit);
        Assert.Equal((health, jacket), (ghoul.Life.CurrentHp, ghoul.Life.CurrentJacket));
    }

    [Fact]
    public void Nobody_is_hurt_by_his_own_side_or_before_he_can_act()
    {
        var other = Scene.CreateMonster(new Cell(0, 2), 1102)!;
        // The ghoul is past its waiting time, so being on the same side is the reason for this
        // refusal. For the newcomer below it is the waiting time.
        Assert.False(ghoul.Life!.CanHurtBy(other.Property));
        Assert.False(other.Life!.CanHurtBy(Hero.Property));
        Tick(0.2f);
        Assert.True(other.Life.CanHurtBy(Hero.Property));
        Assert.True(Hero.Life!.CanHurtBy(other.Property));
    }

    [Fact]
    public void Health_grows_and_shrinks_with_the_most_there_can_be_but_nobody_dies_of_it()
    {
        ghoul.Property!.Set(PName.MaxHp, 100);
        ghoul.Life!.SetCurrentHpImmediately(90);
        ghoul.Life.ModifyMaxHp(0.1f);
        // Current health grows by the same share as the maximum: 90 × 1.1 = 99.
        Assert.Equal((99, 110), (ghoul.Life.CurrentHp, ghoul.Life.MaxHp));

        ghoul.Life.SetCurrentHpImmediately(1);
        ghoul.Life.ModifyMaxHp(-0.9f);
        // Scaled down with the maximum, 1 would fall below a whole point. Current health stops at
        // 1, so a lowered maximum does not kill.
        Assert.Equal(1, ghoul.Life.CurrentHp);

        var drawing = new DrawList();
        Scene.Stage.Draw(drawing, 0.5f);
        Assert.Contains("-90 health", drawing.Texts.Select(text => text.Text));
    }

    [Fact]
    public void Whoever_is_kept_alive_goes_on_with_the_health_he_is_given()
    {
        // A listener saves the victim by writing into the event: Living stops the death, and
        // LifeChangeValue is the share of the maximum given back.
        Hear<BattleEvents.ProcessDie>(death => (death.processes.Living, death.processes.LifeChangeValue) = (true, 0.5f));
        Hit(10_000);
        // Half of the maximum, rounded up when it is odd: 101 gives 51.
        Assert.Equal((ghoul.Life!.MaxHp + 1) / 2, ghoul.Life.CurrentHp);
        Assert.Contains(ghoul, Scene.Monsters);
    }

    [Fact]
    public void After_a_loss_nothing_hurts_the_hero_for_a_moment()
    {
        Hero.AddAbility<ImmueTime>();
        Tick(0.2f);
        var damage = Damage.Direct(DamageType.MELEE, 10);
        // The three hits fall in the same moment, so the first takes 10 and the other two are
        // ignored.
        for (var i = 0; i < 3; i++)
            Hero.Life!.Hurt(ghoul, damage, Vector3.UnitZ);
        Assert.Equal(Hero.Life!.MaxHp - 10, Hero.Life.CurrentHp);

        Tick(KTableUtil.BattleConfig.ImmueTime + 0.1f);
        Hero.Life.Hurt(ghoul, damage, Vector3.UnitZ);
        Assert.Equal(Hero.Life.MaxHp - 20, Hero.Life.CurrentHp);
    }

    [Fact]
    public void A_hero_in_need_is_spared_once_and_not_for_his_scarecrow()
    {
        var record = new PBUserData { Techs = { [(int)TechType.SUPER_TIME] = new TechData { Level = 1 } } };
        Host.Service<UserData>().Merge(new LoginReplyV2 { Account = new(), File = new FileV2 { Data = record } });
        var friend = Scene.CreateBuddy(Scarecrow, Hero.Position)!;
        // The friend loses 1 and does not use up the hero's protection. The hero's first loss
        // starts it, his second hit 0.8 s later is spared, and the third at 1.6 s hurts again. Had
        // the third started it anew, the fourth would give 0.
        Assert.Equal([1, 1, 0, 1, 1], new[] { friend, Hero, Hero, Hero, Hero }.Select(LossInNeed));

        int LossInNeed(Creature who)
        {
            // longer than he is spared after any loss
            Tick(0.8f);
            who.Life!.SetCurrentHpImmediately(10);
            who.Life.Hurt(ghoul, Damage.Direct(DamageType.MELEE, 1), Vector3.UnitZ);
            return 10 - who.Life.CurrentHp;
        }
    }

    private void Hit(float value) => ghoul.Life!.Hurt(Hero, Damage.Direct(DamageType.RANGED, value), Vector3.UnitZ);

    private void Hear<T>(Action<T>? act = null)
        where T : KGameEvent, IEventAbout => Scene.Bus.ListenAbout<T>(ghoul, sent =>
        {
            // Noted before the action runs, so the order in heard does not depend on what the
            // action does.
            heard.Add(typeof(T).Name);
            act?.Invoke(sent);
        }, Scene.Node);
}
