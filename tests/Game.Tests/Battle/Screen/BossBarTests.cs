/*
 * Checks the health bars of bosses who rise again in a second form. One test watches the bar of
 * the game view, which reckons with the health of both forms from the start; the other watches one
 * of the paired bars, which is handed each new form as its owner. In both, the bar must outlast
 * the first form and vanish with the second.
 */
using System.Numerics;
using Varrowmede.Ability;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Screen;
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;

namespace Varrowmede.Game.Tests.Battle.Screen;

public sealed class BossBarTests : FightTest
{
    private const int OldBellows = 1901;
    private const int Boiling = 1951;

    [Fact]
    public void A_bar_counts_both_forms_of_a_boss_and_its_trail_drains_slowly()
    {
        Open("...", "...", "...");
        var bar = Layouts.Build<GameView>("layouts/Game_Dialog", Host.Root).bossHp;
        var row = KTableManager.GetMonsterByID(OldBellows)!;
        bar.Refresh(true, Scene.BattleGameData, new Dictionary<int, int> { [OldBellows] = 1 });
        bar.Appear();
        Tick(0.6f);
        Assert.Equal((1, 1), (bar.hpBar.Value, bar.bgFill.Fill));

        var data = Scene.BattleGameData;
        // The whole bar stands for both forms, so a hit on the first takes only its share of this
        // sum.
        var total = data.MaxHP(row, data.RoomEntry) + data.MaxHP(KTableManager.GetMonsterByID(Boiling)!, data.RoomEntry);
        var boss = Scene.CreateMonster(new Vector3(0, 0, 2), row);
        Tick(3);
        boss.Life!.Hurt(Hero, Damage.Regular(DamageType.RANGED, 300), Vector3.UnitZ);
        var lost = 1 - bar.hpBar.Value;
        // Reckoned from the health really lost, since a hit of 300 need not cost just 300.
        Assert.Equal((float)(boss.Life.MaxHp - boss.Life.CurrentHp) / total, lost, 0.001f);

        Tick(1);
        // The trail has lost only 0.03 after a second, however far the bar itself fell.
        Assert.Equal(0.97f, bar.bgFill.Fill, 0.002f);

        // the second form is weaker than foreseen
        bar.Refresh(true, data, new Dictionary<int, int> { [OldBellows] = 2 });
        boss.Life.Hurt(Hero, Damage.Regular(DamageType.RANGED, 9999), Vector3.UnitZ);
        Tick(1);
        Assert.True(bar.show);
        Scene.Monsters[0].Life!.Hurt(Hero, Damage.Regular(DamageType.RANGED, 9999), Vector3.UnitZ);
        Assert.False(bar.show);
    }

    [Fact]
    public void The_bar_of_one_of_two_bosses_lasts_until_his_second_form_is_beaten()
    {
        const int Frost = 1907;
        OpenHall(9, 9);
        var bar = Layouts.Build<DoubleBossHpBar>("layouts/battle/double_boss", Host.Root);
        bar.Refresh(true);
        bar.SetOwner(Stand(0, 5, Frost));
        // The second form is a monster of its own, so the bar has to be given to it when it is
        // born.
        Scene.GetEventComp().Listen<BattleEvents.OnMonsterCreated>(born => bar.SetOwner(born.monster));
        Beat();
        // The first form is beaten, and what is left is the share of the second.
        Assert.InRange(bar.hpBar.Value, 0.2f, 0.6f);

        Beat();
        Assert.False(bar.show);

        void Beat()
        {
            Tick(3);
            // Single also demands that one form is gone before the other stands there.
            Scene.Monsters.Single().Life!.Hurt(Hero, Damage.Regular(DamageType.RANGED, 9999), Vector3.UnitZ);
        }
    }
}
