namespace Varrowmede.Engine.Timing;

/// <summary>Makes <see cref="LoopedCallback"/>s, on a given node or on one that lives as long as the program.</summary>
public static class KTimerManager
{
    private static Node Home => Host.Current.Root.Children.FirstOrDefault(node => node.Name == nameof(KTimerManager))
        ?? new Node(nameof(KTimerManager));

    public static LoopedCallback ScheduleTimedCallback(float timeInterval, Func<bool> action) =>
        ScheduleTimedCallback(Home, timeInterval, action);

    public static LoopedCallback ScheduleTimedCallback(Node node, float timeInterval, Func<bool> action)
    {
        var callback = node.Add<LoopedCallback>();
        callback.ScheduleTimedCallback(timeInterval, action);
        return callback;
    }

    /// <summary>Calls once, in one of the next ticks.</summary>
    public static LoopedCallback ScheduleCallback(Action? action) => ScheduleTimedCallback(0, () =>
    {
        action?.Invoke();
        return true;
    });
}
