namespace Varrowmede.Platform;

/// <summary>A message that the system shows while the game is closed.</summary>
/// <param name="Seconds">From now until it shows for the first time.</param>
/// <param name="IntervalSeconds">From then on until the next time; 0: it shows once.</param>
public readonly record struct PlannedNotification(int Id, int Seconds, string Title, string Text, int IntervalSeconds = 0);
