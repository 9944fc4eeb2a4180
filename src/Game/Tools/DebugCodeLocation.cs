/*
 * Passes messages to the host's log under the context node's text, or an empty tag without one;
 * LogEditor does the same as Log.
 */
using Varrowmede.Engine;

namespace Varrowmede.Tools;

/// <summary>Log lines of code that is being looked into.</summary>
public static class DebugCodeLocation
{
    public static void Log(object message, Node? context = null) => Host.Current.Log.Info($"{context}", $"{message}");

    public static void LogError(object message, Node? context = null) => Host.Current.Log.Error($"{context}", $"{message}");

    public static void LogEditor(object message, Node? context = null) => Log(message, context);
}
