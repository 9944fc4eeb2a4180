/*
 * Starts a routine with the component that waits the interval before each call, the first
 * included, and removes the component once the function answers true or Stop is called.
 */
using System.Collections;

namespace Varrowmede.Engine.Timing;

/// <summary>Repeats a function in real time until it answers true.</summary>
public sealed class LoopedCallback : Component
{
    private float mTimeInterval;
    private Func<bool> mAction = () => true;
    private bool mStop;

    public bool IsRunning => !mStop;

    public void ScheduleTimedCallback(float timeInterval, Func<bool> action) =>
        (mTimeInterval, mAction, mStop) = (timeInterval, action, false);

    public void Stop() => mStop = true;

    protected override void OnStart() => StartRoutine(Handler());

    private IEnumerator Handler()
    {
        while (!mStop)
        {
            yield return Wait.RealSeconds(mTimeInterval);
            // Stop may have been called during the wait.
            if (!mStop && mAction())
                Stop();
        }

        Remove();
    }
}
