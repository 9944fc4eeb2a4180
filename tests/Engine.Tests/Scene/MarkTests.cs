/*
 * Turns one mark a quarter to look along positive x, gives it the named shape and asks whether a
 * point is covered; a mark without a shape covers nothing, not even its own place.
 */
using System.Numerics;
using Varrowmede.Engine.Scene;

namespace Varrowmede.Engine.Tests.Scene;

public sealed class MarkTests : HostFixture
{
    /// <summary>
    /// x and z count from the mark. The strip is 1 wide, so 0.4 lies within its half of 0.5 and 0.8
    /// does not; (1.5, 1.2) is 38.7 degrees off the view, within 45 to either side.
    /// </summary>
    [Theory]
    [InlineData("disc", 0, -1.9f, true)]
    [InlineData("disc", 1.6f, 1.6f, false)]
    [InlineData("strip", 3.9f, 0.4f, true)]
    [InlineData("strip", 3, 0.8f, false)]
    [InlineData("strip", -1, 0, false)]
    [InlineData("sector", 1.5f, 1.2f, true)]
    [InlineData("sector", 0, 1.5f, false)]
    [InlineData("sweep", 1.5f, 1.2f, true)]
    [InlineData("none", 0, 0, false)]
    public void Marks_know_the_ground_that_they_cover(string shape, float x, float z, bool isCovered)
    {
        // it looks to the right
        var node = new Node("mark") { Position = new Vector3(5, 0, 5), Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI / 2) };
        var mark = node.Add<MarkView>();
        if (shape == "disc")
            mark.Disc(2);
        else if (shape == "strip")
            mark.Strip(width: 1, length: 4);
        else if (shape == "sector")
            mark.Sector(2, degrees: 45);
        else if (shape == "sweep")
            mark.Sweep(degrees: 45);

        Assert.Equal(isCovered, mark.Covers(new Vector3(5 + x, 0, 5 + z), radius: 0));
    }
}
