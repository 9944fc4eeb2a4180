using Varrowmede.Engine;

namespace Varrowmede.Net;

public enum OtaState
{
    OK,
    PENDING,
    DOWNING,
    FAILED,
}

/// <param name="Progress">0 to 1.</param>
/// <param name="Size">Megabytes.</param>
public readonly record struct OtaInfo(OtaState State, float Progress = 1, float Size = 0);

/// <summary>Fetches the content of chapters that don't ship with the game. All of them do, so nothing ever waits.</summary>
public sealed class OtaManager
{
    /// <summary>Tells how far a chapter's content is.</summary>
    public Func<int, OtaInfo> Query { get; set; } = _ => new OtaInfo(OtaState.OK);

    /// <summary>Fetches a chapter before all others.</summary>
    public Action<int> MoveToFront { get; set; } = _ => { };

    public static OtaManager Instance => Host.Current.Service<OtaManager>();

    public OtaInfo QueryOtaStateByChapterId(int chapterId) => Query(chapterId);
}
