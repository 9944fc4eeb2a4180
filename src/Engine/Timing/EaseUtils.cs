/*
 * Turns a time from 0 to 1 into a value between two ends, along a curve picked by number or called
 * by name. GetFunc finds the curve in a table, and the Ease methods apply it to a number, or with
 * the same time to each part of a vector or colour. The curves up to CircInOut work out a fraction
 * and leave the rest to Clamped; the later ones compute the value themselves. Nothing here changes
 * state. Keys and the tweens ask for a curve from 0 to 1 and scale the result themselves.
 */
using System.Numerics;

namespace Varrowmede.Engine.Timing;

/// <summary>The easing curves of <see cref="EaseUtils"/>, by number as content may name them.</summary>
public enum EaseType
{
    Linear = 0,
    SineIn = 1,
    SineOut = 2,
    SineInOut = 3,
    QuadIn = 4,
    QuadOut = 5,
    QuadInOut = 6,
    CubicIn = 7,
    CubicOut = 8,
    CubicInOut = 9,
    QuartIn = 10,
    QuartOut = 11,
    QuartInOut = 12,
    QuintIn = 13,
    QuintOut = 14,
    QuintInOut = 15,
    ExpoIn = 16,
    ExpoOut = 17,
    ExpoInOut = 18,
    CircIn = 19,
    CircOut = 20,
    CircInOut = 21,
    BackIn = 22,
    BackOut = 23,
    BackInOut = 24,
    ElasticIn = 25,
    ElasticOut = 26,
    ElasticInOut = 27,
    BounceIn = 28,
    BounceOut = 29,
    BounceInOut = 30,
    Spring = 31,
}

/// <summary>The value of an easing curve between two ends at a time from 0 to 1.</summary>
public delegate float EaseFunc(float from, float to, float time);

/// <summary>Easing curves. Those before <see cref="EaseType.BackIn"/> never leave the range between their ends.</summary>
public static class EaseUtils
{
    private const float HalfPi = MathF.PI / 2;
    private const float Back = 1.70158f;
    /// <summary>
    /// Each half of BackInOut covers only half the change, so it needs a stronger pull: with this
    /// factor the overshoot stays near 10% of the whole change, as in BackIn.
    /// </summary>
    private const float BackBoth = Back * 1.525f;

    /// <summary>
    /// Indexed by the number of an EaseType, so the order must match the enum entry by entry: 22
    /// picks BackIn. A curve inserted in only one of them shifts what the later numbers pick.
    /// </summary>
    private static readonly EaseFunc[] Functions =
    [
        Linear, SineIn, SineOut, SineInOut, QuadIn, QuadOut, QuadInOut, CubicIn, CubicOut, CubicInOut,
        QuartIn, QuartOut, QuartInOut, QuintIn, QuintOut, QuintInOut, ExpoIn, ExpoOut, ExpoInOut,
        CircIn, CircOut, CircInOut, BackIn, BackOut, BackInOut, ElasticIn, ElasticOut, ElasticInOut,
        BounceIn, BounceOut, BounceInOut, Spring,
    ];

    /// <summary>
    /// A number outside the table throws; there is no fallback to Linear.
    /// </summary>
    public static EaseFunc GetFunc(EaseType type) => Functions[(int)type];

    public static float EaseFloat(EaseType type, float from, float to, float time) => GetFunc(type)(from, to, time);

    public static Vector2 EaseVec2(EaseType type, Vector2 from, Vector2 to, float time)
    {
        var ease = GetFunc(type);
        return new Vector2(ease(from.X, to.X, time), ease(from.Y, to.Y, time));
    }

    public static Vector3 EaseVec3(EaseType type, Vector3 from, Vector3 to, float time)
    {
        var ease = GetFunc(type);
        return new Vector3(ease(from.X, to.X, time), ease(from.Y, to.Y, time), ease(from.Z, to.Z, time));
    }

    public static Colour EaseColor(EaseType type, Colour from, Colour to, float time)
    {
        var ease = GetFunc(type);
        // Channels are eased on the scale they are read in, then divided by 255 for the
        // constructor.
        return new Colour(
            new Vector3(ease(from.R, to.R, time), ease(from.G, to.G, time), ease(from.B, to.B, time)) / 255,
            ease(from.A, to.A, time) / 255);
    }

    public static float Linear(float from, float to, float time) => Clamped(from, to, time);

    public static float SineIn(float from, float to, float time) => Clamped(from, to, 1 - MathF.Cos(time * HalfPi));

    public static float SineOut(float from, float to, float time) => Clamped(from, to, MathF.Sin(time * HalfPi));

    public static float SineInOut(float from, float to, float time) =>
        Clamped(from, to, (1 - MathF.Cos(time * MathF.PI)) * 0.5f);

    public static float QuadIn(float from, float to, float time) => Clamped(from, to, time * time);

    public static float QuadOut(float from, float to, float time) => Clamped(from, to, -(time * (time - 2)));

    public static float QuadInOut(float from, float to, float time)
    {
        // Doubling the time lets each half have its own formula. Both give 0.5 at u = 1, so the
        // halves join; at time 0.75, u is 1.5 and the fraction 0.875.
        var u = 2 * time;
        return Clamped(from, to, u < 1 ? u * u * 0.5f : ((u - 1) * (u - 3) - 1) * -0.5f);
    }

    public static float CubicIn(float from, float to, float time) => Clamped(from, to, Power(time, 3));

    public static float CubicOut(float from, float to, float time) => Clamped(from, to, Power(time - 1, 3) + 1);

    public static float CubicInOut(float from, float to, float time)
    {
        var u = 2 * time;
        return Clamped(from, to, u < 1 ? Power(u, 3) * 0.5f : (Power(u - 2, 3) + 2) * 0.5f);
    }

    public static float QuartIn(float from, float to, float time) => Clamped(from, to, Power(time, 4));

    /// <summary>
    /// An even power loses the sign of time - 1, hence the negation: time 0.5 gives -(0.0625 - 1) =
    /// 0.9375.
    /// </summary>
    public static float QuartOut(float from, float to, float time) => Clamped(from, to, -(Power(time - 1, 4) - 1));

    public static float QuartInOut(float from, float to, float time)
    {
        var u = 2 * time;
        return Clamped(from, to, u < 1 ? Power(u, 4) * 0.5f : (Power(u - 2, 4) - 2) * -0.5f);
    }

    public static float QuintIn(float from, float to, float time) => Clamped(from, to, Power(time, 5));

    public static float QuintOut(float from, float to, float time) => Clamped(from, to, Power(time - 1, 5) + 1);

    public static float QuintInOut(float from, float to, float time)
    {
        var u = 2 * time;
        return Clamped(from, to, u < 1 ? Power(u, 5) * 0.5f : (Power(u - 2, 5) + 2) * 0.5f);
    }

    public static float ExpoIn(float from, float to, float time) => Clamped(from, to, MathF.Pow(2, 10 * (time - 1)));

    /// <summary>
    /// Time 1 gives 1 - 2^-10, about 0.999, so the exact end has to come from the caller, as in
    /// ValueTween.
    /// </summary>
    public static float ExpoOut(float from, float to, float time) => Clamped(from, to, 1 - MathF.Pow(2, -10 * time));

    public static float ExpoInOut(float from, float to, float time)
    {
        var v = 2 * time - 1;
        return Clamped(from, to, v < 0 ? MathF.Pow(2, 10 * v) * 0.5f : (2 - MathF.Pow(2, -10 * v)) * 0.5f);
    }

    /// <summary>
    /// Time must not exceed 1: the root of a negative number is NaN, which Clamp passes on.
    /// </summary>
    public static float CircIn(float from, float to, float time) => Clamped(from, to, -(MathF.Sqrt(1 - time * time) - 1));

    public static float CircOut(float from, float to, float time) =>
        Clamped(from, to, MathF.Sqrt(1 - (time - 1) * (time - 1)));

    public static float CircInOut(float from, float to, float time)
    {
        var u = 2 * time;
        return Clamped(from, to, u < 1
            ? (MathF.Sqrt(1 - u * u) - 1) * -0.5f
            : (MathF.Sqrt(1 - (u - 2) * (u - 2)) + 1) * 0.5f);
    }

    /// <summary>
    /// The last factor is negative until time reaches about 0.63, so the value first backs away
    /// from the start, by at most about 10% of the change; time 0.5 gives -0.088 of it.
    /// </summary>
    public static float BackIn(float from, float to, float time) =>
        from + (to - from) * time * time * ((Back + 1) * time - Back);

    public static float BackOut(float from, float to, float time)
    {
        var v = time - 1;
        return from + (to - from) * (v * v * ((Back + 1) * v + Back) + 1);
    }

    public static float BackInOut(float from, float to, float time)
    {
        var half = (to - from) * 0.5f;
        var u = 2 * time;
        var w = u - 2;
        return u < 1
            ? from + half * u * u * ((BackBoth + 1) * u - BackBoth)
            : from + half * (w * w * ((BackBoth + 1) * w + BackBoth) + 2);
    }

    public static float ElasticIn(float from, float to, float time)
    {
        var v = time - 1;
        // The swing has a period of 0.3, and 0.075 is a quarter of that: at time 1 the sine is -1,
        // which lands the value on its end.
        return from - (to - from) * MathF.Pow(2, 10 * v) * MathF.Sin((v - 0.075f) * MathF.Tau / 0.3f);
    }

    public static float ElasticOut(float from, float to, float time) =>
        to + (to - from) * MathF.Pow(2, -10 * time) * MathF.Sin((time - 0.075f) * MathF.Tau / 0.3f);

    public static float ElasticInOut(float from, float to, float time)
    {
        var v = 2 * time - 1;
        // At v = 0 the sine is -1 and swing is minus half the change, so both branches below meet
        // in the middle.
        var swing = (to - from) * MathF.Sin((v - 0.1125f) * MathF.Tau / 0.45f) * 0.5f;
        return v < 0 ? from - swing * MathF.Pow(2, 10 * v) : to + swing * MathF.Pow(2, -10 * v);
    }

    public static float BounceIn(float from, float to, float time) => to - BounceOut(0, to - from, 1 - time);

    /// <summary>
    /// The switch binds to time alone, not to the product. The arcs meet at 1 on their borders; the
    /// second dips to 0.75 at time 0.545.
    /// </summary>
    public static float BounceOut(float from, float to, float time) => from + (to - from) * time switch
    {
        < 0.36363637f => Arc(time, 0),
        < 0.72727275f => Arc(time - 0.54545456f, 0.75f),
        < 0.90909094f => Arc(time - 0.8181818f, 0.9375f),
        _ => Arc(time - 0.95454544f, 0.984375f),
    };

    public static float BounceInOut(float from, float to, float time)
    {
        var change = to - from;
        return time < 0.5f
            ? from + BounceIn(0, change, 2 * time) * 0.5f
            : from + change * 0.5f + BounceOut(0, change, 2 * time - 1) * 0.5f;
    }

    public static float Spring(float from, float to, float time)
    {
        // Past 1 the fractional power below would have a negative base and give NaN.
        var s = Math.Clamp(time, 0, 1);
        var swing = MathF.Sin(s * MathF.PI * (0.2f + 2.5f * Power(s, 3))) * MathF.Pow(1 - s, 2.2f);
        // At time 0.5 swing is about 0.157, and 0.657 * 1.6 is about 1.05, already past the end.
        // At 1 both extras vanish.
        return from + (to - from) * (s + swing) * (1 + 1.2f * (1 - s));
    }

    /// <summary>
    /// Limits the fraction, not the value, so from may be larger than to.
    /// </summary>
    private static float Clamped(float from, float to, float fraction) =>
        from + (to - from) * Math.Clamp(fraction, 0, 1);

    private static float Arc(float time, float height) => 7.5625f * time * time + height;

    /// <summary>
    /// Keeps the sign for odd exponents, which CubicOut and QuintOut rely on. The exponent must be
    /// at least 1.
    /// </summary>
    private static float Power(float value, int exponent)
    {
        var result = value;
        for (var i = 1; i < exponent; i++)
            result *= value;
        return result;
    }
}
