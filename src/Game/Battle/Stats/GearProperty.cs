using Varrowmede.Battle.Map;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Util;

namespace Varrowmede.Battle.Stats;

/// <summary>The numbers of a trap: a saw on its rail, or spikes.</summary>
public sealed class GearProperty : BattleProperty
{
    private readonly bool isSaw;

    /// <param name="strength">Times the damage that the battle's configuration names.</param>
    /// <param name="spikeRelief">The share of the spikes' damage that the player's technology takes off.</param>
    public GearProperty(BattleObjectCategory category, float strength, float spikeRelief)
    {
        var config = KTableUtil.BattleConfig;
        isSaw = category == BattleObjectCategory.TILE_SAW;
        AttackSpeed = 1 / Math.Max(isSaw ? config.SawInterval : config.SpikeInterval, GameUtils.kFloatApproximateEpsilon);
        Set(PName.Damage, MathF.Floor(strength * (isSaw
            ? config.SawBaseDamage
            : config.SpikeBaseDamage * (1 - spikeRelief))));
        if (isSaw)
            Set(PName.MoveSpeed, config.SawSpeed);
    }

    public override int SoulId => isSaw ? BattleDefines.SOUL_SAW : BattleDefines.SOUL_NAIL;

    /// <summary>How often it hurts whoever stays on it.</summary>
    public override float AttackSpeed { get; }

    public override IWeapon Weapon { get; } = new MonsterWeapon();

    public override Camp Camp => Camp.MONSTER;

    public override bool CanBleed => false;

    public override string AttackPointInfoKey => "";

    public override string Name => isSaw ? "saw" : "nail";
}
