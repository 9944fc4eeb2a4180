namespace Varrowmede.Data.Meta;

/// <summary>Where a piece of equipment is worn.</summary>
public enum EquipmentPos
{
    NULL,
    WEAPON,
    ARMOR,
    GLOVE,
    BELT,
    CHARM,
    BADGE1,
    BADGE2,
    BADGE,
}
