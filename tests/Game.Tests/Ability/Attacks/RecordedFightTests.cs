/*
 * Plays each attack in a fight of its own and compares one line of text for each with a recorded
 * file. Fight.ListAttacks finds the numbers, and Fight.Play sets up hall, attacker and victim,
 * runs the attack and writes the line. The fights run in parallel, which works because each Fight
 * has its own host. A difference rewrites the record and fails the test.
 */
using System.Globalization;
using System.Numerics;
using System.Runtime.CompilerServices;
using Varrowmede.Ability;
using Varrowmede.Ability.Attacks;
using Varrowmede.Ability.Controllers;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Stats;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Game.Tests.Battle;
using Varrowmede.Runtime.Events;
using Varrowmede.Util;

namespace Varrowmede.Game.Tests.Ability.Attacks;

/// <summary>
/// Lets every attack there is begin once, and compares what comes of it with <c>fights.txt</c>: after how many seconds who
/// loses how much, in parts of the attacker's strength; how many objects came and went; and where attacker and target end.
/// So a change of the rules or of a skill file shows, fight by fight.
/// </summary>
public sealed class RecordedFightTests
{
    [Fact]
    public void Every_attack_goes_as_it_is_recorded()
    {
        var record = Path.Combine(FolderOfThisFile(), "fights.txt");
        // Without a record each line counts as changed, so the first run writes the file and
        // fails.
        var known = File.Exists(record) ? File.ReadAllLines(record) : [];
        // AsOrdered keeps the lines in the order of the numbers, though the fights end in any
        // order.
        string[] now = [.. Fight.ListAttacks().AsParallel().AsOrdered().Select(Fight.Play)];
        if (now.SequenceEqual(known))
            return;

        // Written before the failure, so the next run passes with the new lines. The change then
        // shows only in the file's own history.
        File.WriteAllLines(record, now);
        Assert.Fail(
            $"{now.Except(known).Count()} attacks go another way than they did. They now stand so in {record}: look at "
            + $"its changes, and commit them if they are meant.\n{string.Join('\n', now.Except(known).Take(10))}");
    }

    /// <summary>
    /// The compiler fills in the path of this source file, so the record lies beside the source and
    /// not in the build's output.
    /// </summary>
    private static string FolderOfThisFile([CallerFilePath] string path = "") => Path.GetDirectoryName(path)!;

    /// <summary>Each has its own host, so that none changes the luck of the next.</summary>
    private sealed class Fight : FightTest
    {
        private const float Longest = 6;
        /// <summary>
        /// The attacker's damage is set to this and losses are divided by it: a loss of 50 is
        /// recorded as 0.5.
        /// </summary>
        private const float Strength = 100;

        private readonly List<string> blows = [];
        private int objects;

        /// <summary>
        /// The fight here only lends its host's assets. What follows the folder in an address must
        /// be a number, or Parse throws. Skills that merely add a buff are left out.
        /// </summary>
        public static List<int> ListAttacks()
        {
            using var any = new Fight();
            return [.. any.Host.Assets.AddressesBelow(SkillLibrary.Folder)
                .Select(address => int.Parse(address[SkillLibrary.Folder.Length..], CultureInfo.InvariantCulture)).Order()
                .Where(id => Res.LoadConfig(id) is AttackConfigBase and not CfgAddBuff)];
        }

        public static string Play(int attack)
        {
            using var fight = new Fight();
            return fight.Play((AttackConfigBase)Res.LoadConfig(attack)!);
        }

        private string Play(AttackConfigBase config)
        {
            OpenHall(11, 13, WeaponWith(config.Id));
            // Four fifths of the range, but at least 1 or RangeMin and at most 4: range 3 gives
            // 2.4, range 10 gives 4, range 0.5 gives 1. Clamp throws if RangeMin is over 4.
            var distance = Math.Clamp(config.Range * 0.8f, Math.Max(config.RangeMin, 1), 4);
            // 111011 gives monster 1101. Where there is no such monster, the skill is taken as the
            // hero's.
            var monster = KTableManager.GetMonsterByID((config.Id / 10) - 10000)?.Id;
            Hero.MoveTo(new Vector3(0, 0, 3));
            var opponent = Stand(0, 3 + distance, monster ?? Scarecrow);
            var (attacker, victim) = monster == null ? (Hero, opponent) : (opponent, Hero);
            // Two more targets for the hero, one 1.5 behind the victim and one 1.5 beside it, show
            // whether an attack reaches others.
            if (monster == null)
                _ = (Stand(0, 4.5f + distance), Stand(1.5f, 3 + distance));
            // Adds the difference, so the damage comes to 100 whatever it was before.
            attacker.Property!.AdjustByValue(PName.Damage, Strength - attacker.Property.GetFloat(PName.Damage));
            victim.Property!.AdjustByValue(PName.MaxHp, 1_000_000);
            // After the maximum is raised, so that the victim has the health to outlive the whole
            // attack.
            victim.Life!.FullHp();

            var attack = SkillConfig.AddSubAbility<Attack>(attacker, config.Id)!;
            var start = Scene.Time;
            // Both listeners are in place before the attack begins, so its first blow is recorded
            // too.
            KGameEventComponent.Create(Scene.Node).Listen<BattleEvents.OnHpLoss>(loss => blows.Add(
                $"{Scene.Time - start:0.00} {NameOf(loss.target.Owner, victim)} {loss.realValue / Strength:0.##}"));
            KGameEventComponent.Create(Scene.Node).Listen<BattleEvents.OnBattleObjectDestroy>(() => objects++);
            // A charge is set off by letting go of the joystick, not by BeginAt.
            if (attack is PlayerCharge dash)
                dash.OnJoystickCancle(BattleEvents.OnJoystickCancel.Create(0.2f, 1000, new Vector3(0, 1, 0)), () => { });
            else
                attack.BeginAt(victim);
            while (attack.Active && Scene.Time - start < Longest)
                Tick();
            // One second more for what is still under way after the attack itself has ended.
            Tick(1);
            // Monsters still present are added to the objects destroyed so far.
            objects += Scene.Monsters.Count;
            return $"{config.Id} {config.Note} | {string.Join(", ", blows)} | {objects} | {Place(attacker)}, {Place(victim)}";
        }

        /// <summary>
        /// The weapon that has the skill as its attack or among its extras, else OldFaithful, as
        /// for monster skills.
        /// </summary>
        private static int WeaponWith(int skill) => KTableManager.GetItem().Entries.FirstOrDefault(
            item => item.Type == ItemType.WEAPON && KTableManager.GetWeaponTypeByID(item.SubId) is { } type
                && (type.AttackSkill == skill || type.ExtraSkillId.Contains(skill)))?.Id ?? OldFaithful;

        /// <summary>
        /// The order counts: the victim is named first, wherever it stands, and only then does X
        /// over 1 mean the one beside.
        /// </summary>
        private string NameOf(BattleObject who, BattleObject victim) =>
            who == victim ? "target" : who.Position.X > 1 ? "beside" : who == Hero ? "hero" : "behind";

        /// <summary>No zero with a sign.</summary>
        private static string Place(BattleObject who) =>
            $"{MathF.Round(who.Position.X, 1) + 0f:0.0} {MathF.Round(who.Position.Z, 1) + 0f:0.0}";
    }
}
