using System.Runtime.CompilerServices;
using Varrowmede.Engine;
using Varrowmede.Platform.Desktop;
using Varrowmede.Platform.Social;

namespace Varrowmede.Platform;

/// <summary>Answers the calls to one class of the platform. What it does not know it answers with null.</summary>
public delegate object? NativeClass(string method, object?[] arguments);

/// <summary>
/// The one door to what lies outside the game: device, adverts, statistics, store services. On a desktop the classes of
/// <c>Platform/Desktop</c> stand behind it.
/// </summary>
public sealed class NativeBridge
{
    /// <summary>The running program, as modules get to know it.</summary>
    public static Host Activity => Host.Current;

    public static NativeBridge Instance => Host.Current.Service<NativeBridge>();

    /// <summary>The classes by their names. A test puts its own in their place.</summary>
    public Dictionary<string, NativeClass> Classes { get; } = new()
    {
        [KPlatformUtils.CLASS_NAME] = new DesktopDevice().Answer,
        [KoraTrackingWrapper.CLASS_NAME] = Host.Current.Service<DesktopTracking>().Answer,
        [KoraAdWrapper.CLASS_NAME] = new DesktopAdverts().Answer,
        [KoraCoreWrapper.CLASS_NAME] = DesktopCore.Answer,
        [KoraSocialWrapper.CLASS_NAME] = new DesktopSocial().Answer,
    };

    public IStore Store { get; set; } = new DesktopStore();

    public IPushService Push { get; set; } = new DesktopPush();

    /// <summary>Calls a method for its result; when nobody answers, that is the type's default.</summary>
    public static T? Call<T>(string className, string method, params object?[] arguments) =>
        Instance.Classes.GetValueOrDefault(className)?.Invoke(method, arguments) is T result ? result : default;

    /// <summary>Calls a method and tells the log for which operation of the game.</summary>
    public static T? LogAndCall<T>(
        string className, string method, object?[] arguments, [CallerMemberName] string operation = "")
    {
        var told = arguments.Where(argument => argument is string or ValueType);
        Host.Current.Log.Info("native", $"VANTOR_ANDROID, {operation}: {string.Join(' ', told)}");
        return Call<T>(className, method, arguments);
    }
}
