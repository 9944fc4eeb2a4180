using Varrowmede.Engine;
using Varrowmede.Net;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Util;
using CommonReply = Varrowmede.Protocol.Api.CommonReply;

namespace Varrowmede.Platform;

/// <summary>
/// Connects the game to a service for push messages, and knows the fields that all statistics begin with. The service is
/// set up once both it and the game are ready.
/// </summary>
public static class TrackingAndPush
{
    private const int Available = 0;

    /// <summary>Whether the service can be used.</summary>
    public static bool Initialized => Now.Initialized;

    public static IPushService Service => NativeBridge.Instance.Push;

    private static State Now => Host.Current.Service<State>();

    /// <summary>Looks whether the service can be used. The start-up does not wait for it.</summary>
    public static async void Init()
    {
        var log = Host.Current.Log;
        log.Info("push", "tracking provider starts");
        var status = await Service.CheckDependencies();
        Now.Initialized = status == Available;
        if (Initialized)
            OnServiceInit();
        else
            log.Error("push", $"Could not resolve all dependencies: {status}");
    }

    public static void OnLoadingFinished()
    {
        Now.LoadingFinished = true;
        OnServiceInit();
    }

    public static void UploadToken(string token) => _ = Network.DoRequest<CommonReply>(new PushUpdateTokenRequest
    {
        Type = PushUpdateTokenRequest.Types.Type.Firebase,
        Token = token,
        PackageName = ProjectConfig.GetAppId(),
    });

    /// <summary>The fields that open every event, each with a comma behind it.</summary>
    public static string TrackingCommonFieldHandler()
    {
        var buildEnv = ProjectConfig.BUILD_ENV;
        var logId = KPlatformUtils.GenUUID(32);
        var timeIntervalSince1970 = TimeUtils.ServerTimestamp;
        var deviceId = KPlatformUtils.GetAndroidId();
        var always = JsonFields.Write($"{buildEnv}{logId}{timeIntervalSince1970}{deviceId}");
        return KGlobalValues.IsLoggedIn ? $"{FieldsOfPlayer()},{always}," : $"{always},";
    }

    /// <summary>The player, or before the first login the device.</summary>
    public static string UserIdForTracking() =>
        UserData.Current.UserId is { Length: > 0 } id ? id : KPlatformUtils.GetAndroidId();

    /// <summary>Tells the log how a wish to the service ended; true when it was fulfilled.</summary>
    public static bool OnRequestPermissionDone(Task task, string operation)
    {
        var log = Host.Current.Log;
        if (task.IsCanceled)
            log.Info("push", $"{operation} canceled.");
        else if (task.IsFaulted)
            log.Error("push", $"{operation} encounted an error.\n{string.Join('\n', task.Exception.Flatten().InnerExceptions)}");
        else if (task.IsCompleted)
            log.Info("push", $"{operation} completed");
        return task.IsCompletedSuccessfully;
    }

    private static string FieldsOfPlayer()
    {
        var player = UserData.Current;
        var groupId = KRemoteConfigManager.GroupId;
        var energy = player.GetItemCountByItemId(Currency.ENERGY);
        var maxLevelNormal = player.TrackingChapterLevel;
        return JsonFields.Write($"{groupId}{energy}{maxLevelNormal}");
    }

    private static async void OnServiceInit()
    {
        var now = Now;
        if (!now.Initialized || !now.LoadingFinished || KGlobalValues.loadingMode != LoadingMode.NORMAL || now.IsSetUp)
            return;

        now.IsSetUp = true;
        var main = KMainThreadRunner.Instance;
        Service.TokenRegistrationOnInitEnabled = true;
        Service.TokenReceived += token =>
        {
            if (token != null)
                main.CallInMainThread(() => UploadToken(token));
        };

        var request = Service.RequestPermission();
        await request.ContinueWith(_ => { }, TaskScheduler.Default);
        OnRequestPermissionDone(request, "RequestPermissionAsync");
    }

    private sealed class State
    {
        public bool Initialized { get; set; }

        public bool LoadingFinished { get; set; }

        public bool IsSetUp { get; set; }
    }
}
