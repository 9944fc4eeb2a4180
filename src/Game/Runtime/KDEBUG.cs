/*
 * Passes developers' notes to the host's log; where the symbol is missing, the compiler drops a
 * call together with its arguments, so these must do no work that the game needs.
 */
using System.Diagnostics;
using Varrowmede.Engine;

namespace Varrowmede.Runtime;

/// <summary>Notes for developers. The calls exist only in builds with the symbol DEVELOPER_NOTES.</summary>
public static class KDEBUG
{
    private const string Symbol = "DEVELOPER_NOTES";

    [Conditional(Symbol)]
    public static void LOG(string key) => Host.Current.Log.Info("debug", key);

    [Conditional(Symbol)]
    public static void INFO(string key, string value) => Host.Current.Log.Info(key, value);

    [Conditional(Symbol)]
    public static void ERROR(string key, string value) => Host.Current.Log.Error(key, value);

    /// <summary>
    /// A false condition is only logged, and the caller goes on.
    /// </summary>
    [Conditional(Symbol)]
    public static void ASSERT(bool condition, string message)
    {
        if (!condition)
            Host.Current.Log.Error("assert", message);
    }
}
