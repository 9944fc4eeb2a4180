namespace Varrowmede.Tools;

/// <summary>Developers' switches of start-up and login. A build for players has them all off, whatever is set.</summary>
public static class DebugSetting
{
    public const string KEY_SKIP_INTRO = "d.close.intro";
    public const string KEY_SKIP_CHINA = "d.skip.china.check";
    public const string KEY_TESTER_MODE = "d.tester.mode";

    public static bool CloseIntro => Get(KEY_SKIP_INTRO);

    public static bool SkipChinaCheck => Get(KEY_SKIP_CHINA);

    public static bool TesterMode => Get(KEY_TESTER_MODE);

    public static bool Get(string? key) => false;

    public static void Set(string key, bool value) { }
}
