using System.Numerics;

namespace Varrowmede.Engine.Timing;

/// <summary>Moves a point evenly to a target in a given time.</summary>
public sealed class Vector3LerpHelper
{
    private float timer;
    private float duration;
    private Vector3 start;
    private Vector3 end;

    /// <summary>Under way; still true exactly at the end.</summary>
    public bool Active { get; private set; }

    public void Reset(Vector3 position, Vector3 target, float time) =>
        (timer, duration, start, end, Active) = (0, time, position, target, true);

    public Vector3 Update(float elapsed)
    {
        timer += elapsed;
        var k = timer / duration;
        Active = k <= 1;
        return Vector3.Lerp(start, end, Math.Clamp(k, 0, 1));
    }
}
