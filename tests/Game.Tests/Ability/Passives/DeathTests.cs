/*
 * Looks at what happens when somebody dies: bursts, shots, split monsters, shared health and
 * bosses with a next shape. Most tests stand monsters at chosen places, give an ability with
 * Learn, remove one with Kill or Hit, and let time pass before counting monsters or wounds. That
 * wait matters, since much of what a death sets off comes in later steps. Kill takes a reason, and
 * some abilities depend on it.
 */
using Varrowmede.Ability;
using Varrowmede.Ability.Passives;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Projectiles;
using Varrowmede.Protocol;

namespace Varrowmede.Game.Tests.Ability.Passives;

public sealed class DeathTests : SkilledFightTest
{
    private const int Burr = 1107;

    [Theory]
    [InlineData(DestroyBattleObjectReason.KILLED, true)]
    [InlineData(DestroyBattleObjectReason.DISAPPEAR, false)]
    public void Whoever_is_beaten_bursts_among_his_own(DestroyBattleObjectReason reason, bool bursts)
    {
        Learn(new CfgDeathBomb { Range = 2, Scale = 1 });
        var (fallen, near, far) = (Stand(0, 5), Stand(1, 5), Stand(3, 5));
        Kill(fallen, reason);
        Tick(0.1f);
        Assert.Equal((bursts, 0, 0), (Wounds(near) > 0, Wounds(far), Wounds(Hero)));
    }

    [Fact]
    public void The_fallen_shoot_from_where_they_lie()
    {
        Learn(new CfgDeathNova { Bullet = new CfgBullet { BulletSpeed = 10 }, Emitters = [new BulletEmitter()] });
        // The shot starts at z 6 and flies on to 7.2. One coming from the near side would meet the
        // monster at z 5 first and wound it.
        var (between, fallen, behind) = (Stand(0, 5), Stand(0, 6), Stand(0, 7.2f));
        Kill(fallen);
        Tick(1);
        Assert.Equal((0, true), (Wounds(between), Wounds(behind) > 0));
    }

    [Fact]
    public void A_last_blow_comes_from_the_place_of_the_fallen()
    {
        var monster = Stand(0, 5);
        // The 0 among the skills must be passed over quietly, which the check of the log covers.
        Learn(new CfgDeathCast { SkillIds = [119011, 0] }, monster);
        Kill(monster);
        Tick(2);
        Assert.True(Wounds(Hero) > 0);
        Assert.DoesNotContain(Log, line => line.Contains("Exception"));
    }

    [Fact]
    public void Others_come_out_of_the_fallen_and_share_his_loot()
    {
        var monster = Stand(0, 5);
        Learn(new CfgDeathSplit { TargetId = Burr, MonsterNum = 3 }, monster);
        monster.Drops = [new GameItem { ItemId = 9, Count = 10 }, new GameItem { ItemId = 21, Count = 1 }];
        Kill(monster);
        Tick(0.3f);
        Assert.Equal(3, Scene.CountOfMonster(Burr));
        // Ten pieces among three make 3, 3 and 4. They are sorted because it does not matter which
        // child gets the extra one.
        Assert.Equal([3, 3, 4], Scene.Monsters.Select(child => child.Drops!.First(item => item.ItemId == 9).Count).Order());
        // A single piece cannot be divided and goes to one child.
        Assert.Single(Scene.Monsters, child => child.Drops!.Exists(item => item.ItemId == 21));
        // The loot has passed to the children; left here as well, it would exist twice.
        Assert.Null(monster.Drops);
    }

    [Fact]
    public void A_boss_who_returns_leaves_no_shot_in_the_air_and_holds_the_time()
    {
        HaveWills = true;
        var boss = Stand(0, 6, 1901);
        Stand(2, 6, 1103);
        // Waits for a real shot, at most 500 steps or 10 s, so the test ends even if nobody
        // shoots.
        for (var i = 0; i < 500 && !Shots().Any(); i++)
            Tick();
        Assert.NotEmpty(Shots());
        Kill(boss);
        // Read without a step in between: the shots vanish and time slows within the kill itself.
        Assert.Equal((0.3f, 0), (Host.Time.Scale, Shots().Count()));
        Tick(0.2f);
        Assert.Equal(1, Host.Time.Scale);

        // Evaluated anew at each use. Shots that are gone or dead but still listed are left out.
        IEnumerable<BattleObject> Shots() => Scene.Objects.Where(shot => shot is Bullet { IsMonster: true, IsGone: false, BattleObjectState: not BattleObject.State.DEAD });
    }

    [Fact]
    public void Whoever_a_boss_has_called_fights_on_without_him()
    {
        const int halfOfMotherPuddle = 1953;
        var (first, second, helper) = (Stand(-2, 6, halfOfMotherPuddle), Stand(2, 6, halfOfMotherPuddle), Stand(0, 8, Burr));
        Kill(first);
        Tick(0.5f);
        // Neither the other half nor the helper falls with the first half, and the helper also
        // outlives the second.
        Assert.Equal([second, helper], Scene.Monsters);
        Kill(second);
        Tick(0.5f);
        Assert.Equal([helper], Scene.Monsters);
    }

    [Fact]
    public void Some_burst_however_they_leave()
    {
        var monster = Stand(0, 5);
        Learn(new CfgExplodeWhenDie { ExploreRange = 1.7f, Scale = 1 }, monster);
        // This ability also answers to a suicide, where no one has beaten the monster.
        Kill(monster, DestroyBattleObjectReason.SUICIDE);
        Tick(0.1f);
        Assert.True(Wounds(Hero) > 0);
    }

    [Theory]
    [InlineData(1108, 0, 0)]
    [InlineData(1109, Burr, 2)]
    [InlineData(1901, 1951, 1)]
    public void Some_monsters_have_a_last_word(int monster, int next, int count)
    {
        var fallen = Stand(0, 5.2f, monster);
        Kill(fallen);
        Tick(0.3f);
        Assert.Equal((count, monster == 1108), (Scene.CountOfMonster(next), Wounds(Hero) > 0));
    }

    [Fact]
    public void Those_who_share_their_health_call_another_one_in_time()
    {
        var monster = Stand(0, 6);
        monster.AddAbility<ShareLife>();
        Learn(new CfgCreatureShareLifeSummon { HpPct = 0.5f, TargetId = Burr, Radius = 1 }, monster);
        // 60 percent is left, still above the threshold of half. The next hit leaves 40 and calls
        // one; the third leaves 20 and must not call another.
        Hit(Hero, monster, monster.Life!.MaxHp * 0.4f);
        Assert.Equal(0, Scene.CountOfMonster(Burr));
        Hit(Hero, monster, monster.Life.MaxHp * 0.2f);
        Hit(Hero, monster, monster.Life.MaxHp * 0.2f);
        Assert.Equal(1, Scene.CountOfMonster(Burr));
    }

    [Fact]
    public void Whoever_is_called_while_the_others_fall_goes_with_them()
    {
        const int pearTwin = 1405;
        var twin = Stand(0, 6, pearTwin);
        Tick(0.5f);
        // Falling to 40 percent brings in the second twin. The next hit takes a full maximum, more
        // than is left, and nobody may remain, not even one called during that fall.
        Hit(Hero, twin, twin.Life!.MaxHp * 0.6f);
        Assert.Equal(2, Scene.Monsters.Count);
        Hit(Hero, twin, twin.Life.MaxHp);
        Tick(1);
        Assert.Empty(Scene.Monsters);
    }
}
