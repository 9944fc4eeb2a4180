using Varrowmede.Engine.Ui;

namespace Varrowmede.Ui;

/// <summary>The first thing that is seen. The loading screen takes its place.</summary>
[Layout("Main_Splash_Dialog")]
public sealed class KMainSplashDialog : View
{
    public required Image logo;
    public required Image bg;

    public static KMainSplashDialog Load() =>
        Layouts.Build<KMainSplashDialog>("layouts/Main_Splash_Dialog", KUIManager.Instance.Node);
}
