using Varrowmede.Engine;

namespace Varrowmede.Runtime;

/// <summary>A few values of the running game that many ask for. Nothing here is stored.</summary>
public static class KGlobalValues
{
    public static ref LoginState LoginState => ref Now.LoginState;

    public static bool IsLoggedIn => LoginState == LoginState.LOGIN_SUCCESS;

    public static ref bool InBattle => ref Now.InBattle;

    /// <summary>Seconds online in this run.</summary>
    public static ref float LaunchTime => ref Now.LaunchTime;

    public static ref bool IsNewUser => ref Now.IsNewUser;

    public static ref bool IsGMOpen => ref Now.IsGMOpen;

    public static ref bool InReview => ref Now.InReview;

    public static ref string TableVersion => ref Now.TableVersion;

    /// <summary>Folder whose files the map editor puts in the place of the shipped ones.</summary>
    public static ref string? ARTWORK_REPO_PATH => ref Now.ArtworkFolder;

    public static ref LoadingMode loadingMode => ref Now.LoadingMode;

    private static Values Now => Host.Current.Service<Values>();

    private sealed class Values
    {
        public LoginState LoginState;
        public bool InBattle;
        public float LaunchTime;
        public bool IsNewUser;
        public bool IsGMOpen;
        public bool InReview;
        public string TableVersion = "init";
        public string? ArtworkFolder;
        public LoadingMode LoadingMode;
    }
}
