using System.Numerics;
using Varrowmede.Battle.Entity;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Heroes;

/// <summary>
/// A living figure in a dialog or on a page. It greets when it comes and when it is tapped. The layout is
/// <c>kit/living</c>; its size says how large the figure is.
/// </summary>
public sealed class HeroDrawerUI : View
{
    private const string Folder = "models/";
    private const string Stand = "Idle";
    private const string Greeting = "Show";
    private const string Cheer = "Cheer";

    public required Picture heroRawImage;
    public required Text txtGain;

    private HeroDrawerScene scene = null!;
    private (string Model, string Weapon) shown;
    private string appearSound = "";

    /// <summary>For those who only stand by.</summary>
    public bool IsSilent { get; set; }

    public Button Button => Node.Get<Button>()!;

    /// <summary>Shows a hero; one who stands there already stays.</summary>
    /// <param name="figure">How he is dressed, if not as usual.</param>
    /// <param name="weapon">What he holds, if not the weapon of his own.</param>
    public void LoadModel(KTableHero.Entry hero, HeroModelDisplayMode mode, string? figure = null, int? weapon = null)
    {
        Show(figure ?? hero.Model, KTableUtil.GetWeaponByItemId(weapon ?? hero.InitWeapon)?.Model ?? "", hero.AppearSound);
        BattleMaterialSwitcher.SwitchMaterial(scene.Node, mode);
    }

    /// <summary>Shows any figure.</summary>
    /// <param name="weapon">What it holds, if anything.</param>
    /// <param name="sound">How it greets.</param>
    public void Show(string model, string weapon = "", string sound = "")
    {
        if (shown == (model, weapon))
            return;

        (shown, appearSound) = ((model, weapon), sound);
        scene.Figure.Show(Folder + model, weapon == "" ? null : Folder + weapon);
        Prefer(Stand, "Pose");
        Prefer(Greeting, "Greet");
        Greet();
    }

    /// <summary>He is glad of what the player has just done for him, and for a moment everybody looks at him alone.</summary>
    /// <param name="gain">What it was, written at his feet.</param>
    public void Celebrate(string gain = "")
    {
        txtGain.Value = gain;
        Node.Get<ClipPlayer>()!.Play("glory");
        Greet(Cheer);
        scene.Stage.Play("effects/level_up", Vector3.Zero);
    }

    public void Greet(string clip = Greeting)
    {
        scene.Figure.Play(clip);
        if (Node.IsActive && !IsSilent)
            KAudio.Instance.PlaySound(appearSound);
    }

    protected override void OnCreate()
    {
        scene = new Node("scene", Node).Add<HeroDrawerScene>();
        heroRawImage.Source = scene.Stage;
        Button.Clicked.Add(() =>
        {
            if (scene.Figure.Playing == Stand)
                Greet();
        });
    }

    protected override void OnUpdate()
    {
        scene.Stage.PictureSize = (int)MathF.Ceiling(heroRawImage.Rect.Size.Y * heroRawImage.Node.Scale.Y * Host.Display.PixelsPerUnit);
        if (scene.Figure.Playing != Stand && scene.Figure.IsOver)
            scene.Figure.Play(Stand);
    }

    /// <summary>Heroes have clips that show them to better advantage than those of a battle.</summary>
    private void Prefer(string slot, string clip) =>
        scene.Figure.Replace(slot, scene.Figure.Model.Clip(clip) == null ? null : clip);
}
