using Varrowmede.Ability;

namespace Varrowmede.Battle.Entity;

/// <summary>What became of a hit or a heal.</summary>
public sealed class HPChangeProcessResult
{
    public bool IsInvincibility { get; set; }

    public bool IsAbsorb { get; set; }

    public bool IsDodge { get; set; }

    public bool IsHeadshot { get; set; }

    public bool IsCritical { get; set; }

    public bool IsMaxHpChange { get; set; }

    public bool HidePrompt { get; set; }

    /// <summary>Negative for a hit, positive for a heal.</summary>
    public int HpChange { get; set; }

    /// <summary>The full weight of a critical blow or head shot, whatever health was left. Negative.</summary>
    public int HeadshotCriticalHpChange { get; set; }

    public DamageTextType DamageTextType { get; set; }

    public bool IsHitBlocked => IsInvincibility || IsAbsorb || IsDodge;

    public void Reset()
    {
        IsInvincibility = IsAbsorb = IsDodge = IsHeadshot = IsCritical = IsMaxHpChange = HidePrompt = false;
        HpChange = HeadshotCriticalHpChange = 0;
        DamageTextType = DamageTextType.REGULARTEXT;
    }
}
