using System.Globalization;
using System.Numerics;
using System.Runtime.CompilerServices;
using Varrowmede.Ability;
using Varrowmede.Ability.Attacks;
using Varrowmede.Ability.Controllers;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Projectiles;
using Varrowmede.Battle.Stats;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine.Scene;
using Varrowmede.Runtime.Events;
using Varrowmede.Util;

namespace Varrowmede.Game.Tests.Battle;

/// <summary>
/// Plays many short fights and compares what comes of each with <c>fights.txt</c>, so that a change of the rules or of a
/// skill file shows, fight by fight. Damage counts in parts of the attacker's strength, so the balance of the tables does
/// not matter. Each line ends with what is drawn, second by second: shapes on the ground, shapes in the air, texts and figures.
/// </summary>
public sealed class RecordedFightTests
{
    /// <summary>So many share the tables.</summary>
    private const int Together = 32;

    [Fact]
    public void Every_fight_goes_as_it_is_recorded()
    {
        var record = Path.Combine(FolderOfThisFile(), "fights.txt");
        var known = File.Exists(record) ? File.ReadAllLines(record) : [];
        string[] now = [.. Fight.All().Chunk(Together).AsParallel().AsOrdered().SelectMany(plays =>
        {
            using var fight = new Fight();
            return plays.Select(fight.Play).ToList();
        })];
        if (now.SequenceEqual(known))
            return;

        File.WriteAllLines(record, now);
        Assert.Fail(
            $"{now.Except(known).Count()} fights go another way than they did. They now stand so in {record}: look at its "
            + $"changes, and commit them if they are meant.\n{string.Join('\n', now.Except(known).Take(10))}");
    }

    private static string FolderOfThisFile([CallerFilePath] string path = "") => Path.GetDirectoryName(path)!;

    private sealed class Fight : FightTest
    {
        private const int DustGhoul = 1101;
        private const int Spitbloom = 1103;
        private const float LongestAttack = 6;

        /// <summary>Long enough for the rarest attack of a monster, and for skills that wait for a death or for need.</summary>
        private const float FightSeconds = 20;
        private const float Strength = 100;
        private const float Breath = 2;

        private readonly List<string> blows = [];
        private readonly List<string> pictures = [];
        private readonly DrawList drawing = new();
        private float start;
        private int objects;

        public static List<Func<Fight, string>> All()
        {
            using var any = new Fight();
            var attacks =
                from address in any.Host.Assets.AddressesBelow(SkillLibrary.Folder)
                let id = int.Parse(address[SkillLibrary.Folder.Length..], CultureInfo.InvariantCulture)
                where Res.LoadConfig(id) is AttackConfigBase and not CfgAddBuff and not IProjectilePluginConfig
                orderby id
                select id;
            var monsters = KTableManager.GetMonster().Entries
                .Where(monster => monster.Behavior != 0 && monster.Type != KTableUtil.CREATUR_TYPE_VIRTUAL)
                .Select(monster => monster.Id);
            return
            [
                .. attacks.Select(id => (Func<Fight, string>)(fight => fight.PlayAttack(id))),
                .. monsters.Select(id => (Func<Fight, string>)(fight => fight.PlayMonster(id))),
                .. KTableManager.GetSkill().Entries.Select(
                    skill => (Func<Fight, string>)(fight => fight.PlaySkill(skill.Id, skill.Name))),
            ];
        }

        /// <summary>None changes the luck of the next.</summary>
        public string Play(Func<Fight, string> play)
        {
            GameUtils.Rng = new SeededRandom(1);
            (objects, HaveWills) = (0, false);
            blows.Clear();
            pictures.Clear();
            return $"{play(this)} | {string.Join(' ', pictures)}";
        }

        /// <summary>
        /// One attack begins once: after how many seconds who loses how much, how many objects came and went, and where
        /// attacker and target end.
        /// </summary>
        private string PlayAttack(int id)
        {
            var config = (AttackConfigBase)Res.LoadConfig(id)!;
            OpenHall(11, 13, WeaponWith(id));
            var distance = Math.Clamp(config.Range * 0.8f, Math.Max(config.RangeMin, 1), 4);
            var monster = KTableManager.GetMonsterByID((id / 10) - 10000)?.Id;
            Hero.MoveTo(new Vector3(0, 0, 3));
            var opponent = Stand(0, 3 + distance, monster ?? Scarecrow);
            var (attacker, victim) = monster == null ? (Hero, opponent) : (opponent, Hero);
            if (monster == null)
                _ = (Stand(0, 4.5f + distance), Stand(1.5f, 3 + distance));
            SetUp(attacker, health: 1_000_000);
            SetUp(victim, health: 1_000_000);

            var attack = SkillConfig.AddSubAbility<Attack>(attacker, id)!;
            Record(victim);
            if (attack is PlayerCharge dash)
                dash.OnJoystickCancle(BattleEvents.OnJoystickCancel.Create(0.2f, 1000, new Vector3(0, 1, 0)), () => { });
            else
                attack.BeginAt(victim);
            while (attack.Active && Scene.Time - start < LongestAttack)
                Tick();
            Tick(1);
            return $"{id} {config.Note} | {string.Join(", ", blows)} | {objects + Scene.Monsters.Count} | {Place(attacker)}, {Place(victim)}";
        }

        /// <summary>A monster does for a while as it likes with a hero who only stands there.</summary>
        private string PlayMonster(int id)
        {
            OpenHall(11, 13);
            Hero.MoveTo(new Vector3(0, 0, 3));
            var monster = Stand(2, 9, id);
            SetUp(monster, health: 1_000_000);
            SetUp(Hero, health: 1_000_000);
            Record(Hero);
            (HaveWills, monster.Soul!.Active) = (true, true);
            Tick(FightSeconds);

            return $"{id} {KTableManager.GetMonsterByID(id)!.Name} | {string.Join(", ", blows)} | {objects + Scene.Monsters.Count} | {Place(monster)}";
        }

        /// <summary>
        /// A wounded hero who has learned a skill takes a breath, comes to a new floor, gains a level, and fights one who soon
        /// falls, one who doesn't, and one who shoots from behind. Without help he falls too.
        /// </summary>
        private string PlaySkill(int id, string name)
        {
            OpenHall(11, 13);
            Hero.MoveTo(new Vector3(0, 0, 3));
            SetUp(Hero, health: 2000);
            Hero.Life!.FillHp(500, byValue: true);
            Scene.AddSkill(id, recordHistroy: true, isRestore: false);
            (HaveWills, Hero.Soul!.Active) = (true, true);
            Tick(Breath);
            Record(Hero);
            SetUp(Stand(-2, 8, DustGhoul), health: 300);
            SetUp(Stand(0, 8, DustGhoul), health: 2500);
            SetUp(Stand(2, 1, Spitbloom), health: 2500);
            Scene.Bus.Send(BattleEvents.OnToNextMapLayer.Create(1));
            Scene.Bus.Send(BattleEvents.LevelUp.Create());
            Scene.Bus.Send(BattleEvents.OnPlayerCanShoot.Create());
            Tick(FightSeconds);
            return $"{id} {name} | {string.Join(", ", blows)} | {objects + Scene.Monsters.Count} | {Place(Hero)}";
        }

        private static void SetUp(Creature creature, int health)
        {
            var stats = creature.Property!;
            stats.AdjustByValue(PName.Damage, Strength - stats.GetFloat(PName.Damage));
            stats.AdjustByValue(PName.MaxHp, health - stats.GetInt(PName.MaxHp));
            creature.Life!.FullHp();
        }

        private void Record(Creature victim)
        {
            start = Scene.Time;
            var port = KGameEventComponent.Create(Scene.Node);
            port.Listen<BattleEvents.OnBattleObjectDestroy>(() => objects++);
            port.Listen<BattleEvents.OnHpLoss>(loss => blows.Add(
                $"{Scene.Time - start:0.00} {NameOf(loss.target.Owner, victim)} {loss.realValue / Strength:0.##}"));
            Scene.Schedule(1, _ => pictures.Add(Draw()), callOnInit: false, owner: 0);
        }

        private string Draw()
        {
            Scene.Stage.Draw(drawing, 0.5f);
            return $"{drawing.Ground.Count / 4}/{drawing.Air.Count / 4}/{drawing.Texts.Count}/{drawing.Models.Sum(batch => batch.Count)}";
        }

        private static int WeaponWith(int skill) => KTableManager.GetItem().Entries.FirstOrDefault(
            item => item.Type == ItemType.WEAPON && KTableManager.GetWeaponTypeByID(item.SubId) is { } type
                && (type.AttackSkill == skill || type.ExtraSkillId.Contains(skill)))?.Id ?? OldFaithful;

        private string NameOf(BattleObject who, BattleObject victim) =>
            who == Hero ? "hero" : who == victim ? "target" : who.Position.X > 1 ? "beside" : "behind";

        /// <summary>No zero with a sign.</summary>
        private static string Place(BattleObject who) =>
            $"{MathF.Round(who.Position.X, 1) + 0f:0.0} {MathF.Round(who.Position.Z, 1) + 0f:0.0}";
    }
}
