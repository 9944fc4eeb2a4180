using Varrowmede.Battle.Map;
using Varrowmede.Data.Battle;

namespace Varrowmede.Battle.Stats;

/// <summary>Says how strong a monster is in a room of the running battle.</summary>
public interface IDynamicMonsterProperty
{
    int MaxHP(KTableMonster.Entry monster, IRoomEntry room);

    int Damage(KTableMonster.Entry monster, IRoomEntry room);

    float AttackIntervalPct(KTableMonster.Entry monster, IRoomEntry room);
}

/// <summary>The numbers of a monster: those of its row, as strong as the room wants it.</summary>
public sealed class MonsterProperty : BattleProperty
{
    public MonsterProperty(KTableMonster.Entry entry, IRoomEntry room, IDynamicMonsterProperty strength)
    {
        ConfigEntry = entry;
        Model = entry.Model;
        Set(PName.MaxHp, strength.MaxHP(entry, room));
        Set(PName.Damage, strength.Damage(entry, room));
        Set(PName.MoveSpeed, entry.MoveSpeed);
        Set(PName.TurnSpeed, entry.TurnSpeed);
        SetFloat(PropertyAdjType.MONSTER_ATTACK_INTERVAL, strength.AttackIntervalPct(entry, room));
    }

    public KTableMonster.Entry ConfigEntry { get; }

    /// <summary>Its own copy: all crates share one row, whose model changes with each of them.</summary>
    public string Model { get; }

    public override CreatureMoveType MoveType => (CreatureMoveType)ConfigEntry.MoveType;

    public override int CreatureType => ConfigEntry.Type;

    public override int CollideType => ConfigEntry.Collide;

    public override int SoulId => ConfigEntry.Behavior;

    /// <summary>Its attacks take as long as their action.</summary>
    public override float AttackSpeed => -1;

    public override float BeenKnockbackDistanceFactor => ConfigEntry.KnockbackDistanceScale;

    public override float BeenHitStiffTimeFactor => ConfigEntry.HitStiffTimeScale;

    public override IWeapon Weapon { get; } = new MonsterWeapon();

    public override Camp Camp => Camp.MONSTER;

    public override bool CanBleed => ConfigEntry.BloodEffect == 1;

    public override string AttackPointInfoKey => Model;

    public override string Name => $"m{ConfigEntry.Id}";

    public float ThreatRange => ConfigEntry.ThreatRange;

    public float ThreatLinkRange => ConfigEntry.ThreatLinkRange;
}
