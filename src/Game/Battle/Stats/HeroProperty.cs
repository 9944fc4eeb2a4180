using System.Globalization;
using System.Text;

namespace Varrowmede.Battle.Stats;

/// <summary>
/// The numbers of a hero or, in a battle, of any creature: a base that lasts, and changes that are added up on top of
/// it, as amounts and as shares. Whoever removes a change adds its negative.
/// </summary>
public partial class HeroProperty
{
    private const float Nothing = 1e-6f;

    private static readonly int Kinds = PName.All.Max(stat => (int)stat.Value) + 1;

    private readonly float[] bases = new float[Kinds];
    private readonly float[] amounts = new float[Kinds];
    private readonly float[] shares = new float[Kinds];
    private readonly float[] inhouse = new float[Enum.GetValues<PropertyAdjType>().Length];

    public HeroProperty() => Reset();

    /// <summary>One number for how strong a hero is, as of the last <see cref="CalcWith"/>.</summary>
    public int Power { get; set; }

    public int GetBaseValueInt(PInt stat) => (int)bases[(int)stat.Value];

    public float GetBaseValueFloat(PFloat stat) => bases[(int)stat.Value];

    public int GetInt(PInt stat) => (int)MathF.Floor(Combined(stat));

    public float GetFloat(PFloat stat) => Combined(stat);

    public int GetFloorInt(PFloat stat) => (int)MathF.Floor(Combined(stat));

    public int GetInt(PropertyAdjType kind) => (int)inhouse[(int)kind];

    public float GetFloat(PropertyAdjType kind) => inhouse[(int)kind];

    /// <summary>A share of the unchanged health: at least one point up, or for 0 and less one point down.</summary>
    public int GetPercentOfMaxHp(float percent)
    {
        var points = (int)MathF.Round(GetBaseValueInt(PName.MaxHp) * percent);
        return percent > 0 ? Math.Max(points, 1) : Math.Min(points, -1);
    }

    /// <summary>Sets the base; 0 leaves it as it is, because tables say nothing with a 0.</summary>
    public void Set(PInt stat, int value) => Set((PBase)stat, value);

    public void Set(PFloat stat, float value) => Set((PBase)stat, value);

    public void SetInt(PropertyAdjType kind, int value) => inhouse[(int)kind] = value;

    public void SetFloat(PropertyAdjType kind, float value) => inhouse[(int)kind] = value;

    public void AdjustByValue(PBase stat, float value) => amounts[(int)stat.Value] += value;

    public void AdjustByPencentage(PBase stat, float value) => shares[(int)stat.Value] += value;

    /// <summary>Everything that is not 0, for developers.</summary>
    public void Dump(StringBuilder text)
    {
        foreach (var stat in PName.All.Where(stat => bases[(int)stat.Value] != 0))
        {
            var i = (int)stat.Value;
            text.Append(CultureInfo.InvariantCulture, $"\n{stat.Value}: ({bases[i]} + {amounts[i]}) x {1 + shares[i]}");
        }
    }

    private float Combined(PBase stat)
    {
        var i = (int)stat.Value;
        return (bases[i] + amounts[i]) * (1 + shares[i]);
    }

    private void Set(PBase stat, float value)
    {
        if (MathF.Abs(value) > Nothing)
            bases[(int)stat.Value] = value;
    }

    private void Reset()
    {
        Array.Clear(amounts);
        Array.Clear(shares);
        Array.Clear(inhouse);
        foreach (var stat in PName.All)
            bases[(int)stat.Value] = stat.Start;
    }
}
