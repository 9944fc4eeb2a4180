using System.Numerics;
using Varrowmede.Util;

namespace Varrowmede.Battle.Map;

/// <summary>
/// Candidates on a ring, one in each of twelve directions. The next search goes on with the direction after the last
/// one, so that places spread evenly.
/// </summary>
internal sealed class FixedRangePicker
{
    private const int STEP = 12;

    private readonly Vector3[] angles =
    [
        .. from i in Enumerable.Range(0, STEP)
        let angle = i * MathF.Tau / STEP
        select new Vector3(MathF.Sin(angle), 0, MathF.Cos(angle)),
    ];

    private Vector3 origin;
    private float min;
    private float max;
    private int index;
    private int counter;

    public FixedRangePicker() => GameUtils.Shuffle(angles);

    public Vector3 Current { get; private set; }

    public void Pick(Vector3 newOrigin, float newMin, float newMax) =>
        (origin, min, max, counter) = (newOrigin, newMin, newMax, 0);

    public bool Next()
    {
        if (counter++ > STEP)
            return false;

        Current = origin + (angles[index] * BattleField.RandomRange(min, max));
        index = (index + 1) % STEP;
        return true;
    }
}
