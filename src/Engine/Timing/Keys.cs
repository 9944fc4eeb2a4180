using System.Numerics;

namespace Varrowmede.Engine.Timing;

/// <summary>
/// A value that changes over time, from key to key: <c>keys="0 0.86 | 0.24 1" ease="backOut"</c>, each key a time and one or
/// three numbers.
/// </summary>
public sealed class Keys
{
    private readonly float[] times;
    private readonly Vector3[] values;
    private readonly EaseFunc ease;

    private Keys(float[] times, Vector3[] values, EaseFunc ease) =>
        (this.times, this.values, this.ease) = (times, values, ease);

    public float End => times[^1];

    /// <summary>
    /// Reads the attributes <c>keys</c> and <c>ease</c>: one of <see cref="EaseType"/>, or soft (the default), line or step.
    /// </summary>
    public static Keys Read(XmlFields fields)
    {
        var keys = fields.Required("keys").Split('|').Select(key => fields.Numbers("keys", key, 2, 3, 4)).ToArray();
        for (var i = 1; i < keys.Length; i++)
        {
            if (keys[i][0] <= keys[i - 1][0])
                throw fields.Mistake($"the key at {keys[i][0]} comes after the one at {keys[i - 1][0]}.");
        }

        return new Keys([.. keys.Select(key => key[0])], [.. keys.Select(ValueOf)], ReadEase(fields));
    }

    /// <summary>Before the first and after the last key the value stands still.</summary>
    public Vector3 At(float time)
    {
        if (time <= times[0])
            return values[0];

        var next = 1;
        while (next < times.Length && times[next] <= time)
            next++;
        if (next == times.Length)
            return values[^1];

        var share = (time - times[next - 1]) / (times[next] - times[next - 1]);
        return Vector3.Lerp(values[next - 1], values[next], ease(0, 1, share));
    }

    private static Vector3 ValueOf(float[] key) => key.Length switch
    {
        2 => new Vector3(key[1]),
        3 => new Vector3(key[1], key[2], 0),
        _ => new Vector3(key.AsSpan(1)),
    };

    private static EaseFunc ReadEase(XmlFields fields) => fields.Text("ease") switch
    {
        null or "soft" => (from, to, time) => from + (to - from) * time * time * (3 - 2 * time),
        "line" => EaseUtils.Linear,
        "step" => (from, _, _) => from,
        _ => EaseUtils.GetFunc(fields.Choice("ease", EaseType.Linear)),
    };
}
