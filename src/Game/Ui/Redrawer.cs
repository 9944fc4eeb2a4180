using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Player;
using Varrowmede.Runtime;

namespace Varrowmede.Ui;

/// <summary>
/// Lets what lies on its node draw itself again at the end of a tick in which the player's record or the language has
/// changed, and at an interval. What is not seen waits until it is.
/// </summary>
internal sealed class Redrawer(Action refresh, Func<float> interval) : Component
{
    private readonly UserData player = UserData.Current;
    private (int Record, string Language)? drawn;
    private double nextTime = double.MaxValue;

    private (int Record, string Language) Present => (player.Version, KLocalizationManager.Instance.CurrentLang);

    private bool IsDue => drawn != Present || Host.Time.Now >= nextTime;

    /// <summary>A dialog that closes keeps its last picture, and between two logins there is no record to show.</summary>
    private bool MayDraw =>
        (drawn == null || KGlobalValues.IsLoggedIn) && Node.FindUp<KGameDialogBase>() is not { IsClosing: true };

    /// <summary>Lets everything at and below a node draw itself again at the end of this tick.</summary>
    public static void Wake(Node root) => root.FindAll<Redrawer>().ForEach(redrawer => redrawer.nextTime = 0);

    public void Draw()
    {
        Host.Guard($"drawing of {Node.Name}", refresh);

        // read now: what somebody asked for while drawing may have settled something in the record
        drawn = Present;
        nextTime = interval() > 0 ? Host.Time.Now + interval() : double.MaxValue;
    }

    protected override void OnLateUpdate()
    {
        if (IsDue && MayDraw)
            Draw();
    }
}
