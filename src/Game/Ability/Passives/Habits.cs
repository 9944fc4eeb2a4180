/*
 * Gives creatures lasting habits that run from BattleUpdate: a harmful trail and a sound from time
 * to time. CreatureTrail passes its owner's place to a seeder at every update, and the movement
 * abilities open and close that seeder through IMoveListener. IntervalPlaySound counts battle time
 * up to a drawn interval, plays a sound and draws the next one.
 */
using Varrowmede.Ability.Controllers;
using Varrowmede.Ability.Movement;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Projectiles;
using Varrowmede.Battle.Stats;

namespace Varrowmede.Ability.Passives;

/// <summary>Its owner leaves something that hurts wherever he walks.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgCreatureTrail : SkillConfig
{
    public DamageType DamageType { get; init; }

    public DamageCalType DamageCalc { get; init; } = DamageCalType.REGULAR;

    public DamageTextType DamageTextType { get; init; }

    public SeederConfig TrailConfig { get; init; } = new();

    public override AbilityBase? Build(BattleObject owner) => owner.AddAbility<CreatureTrail>().With(this);
}

public sealed class CreatureTrail : Passive<CfgCreatureTrail>, IMoveListener
{
    private Seeder seeder = null!;

    public void MoveStart() => seeder.Open();

    public void Moving() { }

    public void MoveEnd() => seeder.Close();

    protected override void Start()
    {
        var source = Owner.Property!;
        var damage = new Damage(Config.DamageType, Config.DamageCalc, source.GetFloat(PName.Damage), Config.DamageTextType);
        // Has to exist before a listener is set, because MoveStart and MoveEnd use it unchecked.
        // The damage is read here once, so the figure given to the seeder is that of the start.
        seeder = new Seeder(Config.TrailConfig, Battle, source, damage);
        if (Owner.GetAbility<Move>() is { } walk)
            walk.Listener = this;
        if (Owner.GetAbility<PlayerMove>() is not { } steps)
            return;

        // the stick tells of no begin and no end: standing still leaves nothing either
        steps.Listener = this;
        seeder.Open();
    }

    protected override void BattleUpdate() => seeder.Update(BattleDeltaTime, Owner.Position, Owner.Forward);
}

/// <summary>Its owner makes himself heard now and then.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgIntervalPlaySound : SkillConfig
{
    public enum SoundStrategy
    {
        NORMAL,

        /// <summary>All who have the skill sound like one.</summary>
        GLOBAL_CD,
    }

    public string[] Sounds { get; init; } = [];

    /// <summary>Seconds from one to the next.</summary>
    public Span Interval { get; init; }

    public SoundStrategy Strategy { get; init; }

    public override AbilityBase? Build(BattleObject owner) => owner.GetOrAddAbility<IntervalPlaySound>().With(this);
}

public sealed class IntervalPlaySound : Passive<CfgIntervalPlaySound>
{
    private float timer;
    private float cd;

    protected override void Start() => RefreshCd();

    protected override void BattleUpdate()
    {
        // With GLOBAL_CD only the one who comes first in the tick under this Config.Id goes on.
        // The others leave before their timer moves, so ten owners do not make ten sounds.
        if (Config.Strategy == CfgIntervalPlaySound.SoundStrategy.GLOBAL_CD && !Battle.IsFirstInTick(Config.Id))
            return;

        timer += BattleDeltaTime;
        // The timer must pass cd and then restarts at 0; what it ran over is not carried into the
        // next interval.
        if (timer <= cd)
            return;

        timer = 0;
        RefreshCd();
        PlayRandomSound(Config.Sounds);
    }

    private void RefreshCd() => cd = Config.Interval.Draw();
}
