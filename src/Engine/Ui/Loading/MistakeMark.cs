namespace Varrowmede.Engine.Ui.Loading;

/// <summary>Shows a mistake in the place where it was made.</summary>
internal static class MistakeMark
{
    public static void Put(Node parent, string sentence)
    {
        var node = new Node("mistake", parent);
        node.Add<Rect>().Fill();
        node.Rect!.IsLoose = true;
        node.Add(new Image { Colour = new Colour(0xFF, 0x3D, 0x8A, 0xC0), TakesTouches = false });
        node.Add(new Text { Value = sentence, IsPlain = true, Wraps = true, MinFontSize = 12 });
    }
}
