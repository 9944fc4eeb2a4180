/*
 * Builds a Row, Column or Grid from markup and compares where its children stand and how large it
 * becomes, with sizes worked out from gap, padding and cell.
 */
namespace Varrowmede.Engine.Tests.Ui;

public sealed class ArrangementTests : InterfaceFixture
{
    /// <summary>Left and upper side of each child, and the size that the arrangement takes.</summary>
    [Theory]
    [InlineData("Row", "gap=\"10\" padding=\"5\"", "5,5 115,5", "220 60")]
    [InlineData("Column", "gap=\"10\" padding=\"5\"", "5,5 5,65", "110 120")]
    [InlineData("Row", "size=\"400 50\" align=\"right\"", "200,0 300,0", "400 50")]
    [InlineData("Grid", "cell=\"40 30\" columns=\"1\" gap=\"8 6\"", "0,0 0,36", "40 66")]
    [InlineData("Grid", "cell=\"40 30\" gap=\"8 6\" size=\"100\"", "0,0 48,0", "100 30")]
    public void Children_stand_one_after_the_other(string kind, string attributes, string places, string size)
    {
        var item = "<Node anchor=\"top left\" pivot=\"top left\" size=\"100 50\"/>";
        // The inactive child between the two must take neither room nor gap: the row is 5 + 100 +
        // 10 + 100 + 5 = 220 wide.
        var node = Show($"<{kind} name=\"it\" {attributes}>{item}<Node active=\"no\" size=\"9\"/>{item}</{kind}>").Find("it")!;

        var box = node.Rect!.Local;
        // Places are counted from the upper left corner of the box, so y, which grows upwards, is
        // turned round.
        var found = node.Children.Where(child => child.ActiveSelf)
            .Select(child => child.Rect!.LocalPosition)
            .Select(corner => $"{corner.X - box.Min.X},{box.Max.Y - corner.Y}");
        Assert.Equal(places, string.Join(' ', found));
        Assert.Equal(size, $"{box.Size.X} {box.Size.Y}");
    }
}
