/*
 * Supplies a buddy's battle numbers from a monster row, but on the player's side. The constructor
 * stores four stats once, while members such as SoulId and CanBleed read the row whenever they are
 * asked.
 */
using Varrowmede.Data;
using Varrowmede.Data.Battle;

namespace Varrowmede.Battle.Stats;

/// <summary>The numbers of somebody who fights on the hero's side. No room makes him stronger.</summary>
public sealed class BuddyProperty : BattleProperty
{
    private readonly KTableMonster.Entry entry;

    public BuddyProperty(KTableMonster.Entry entry)
    {
        this.entry = entry;
        Set(PName.MaxHp, entry.MaxHp);
        Set(PName.Damage, entry.Attack);
        Set(PName.MoveSpeed, entry.MoveSpeed);
        Set(PName.TurnSpeed, entry.TurnSpeed);
    }

    public override int CreatureType => KTableUtil.CREATUR_TYPE_BUDDY;

    public override int SoulId => entry.Behavior;

    public override float AttackSpeed => -1;

    /// <summary>
    /// Made once for each buddy, so repeated reads give the same weapon object.
    /// </summary>
    public override IWeapon Weapon { get; } = new MonsterWeapon();

    public override Camp Camp => Camp.PLAYER;

    public override bool CanBleed => entry.BloodEffect == 1;

    public override string AttackPointInfoKey => entry.Model;

    public override string Name => $"buddy{entry.Id}";
}
