namespace Varrowmede.Engine.Scene;

/// <summary>A few letters that stay at a place of the room, such as a number over a door.</summary>
public sealed class SignView : Visual
{
    public string Text { get; set; } = "";

    public float Size { get; set; } = 0.8f;

    public Colour Colour { get; set; } = new(0xFF, 0xF6, 0xE3);

    protected internal override void Draw(DrawList list, in Moment moment)
    {
        if (Text != "")
            list.Write(Text, PlaceAt(moment).At, Size, Colour);
    }
}
