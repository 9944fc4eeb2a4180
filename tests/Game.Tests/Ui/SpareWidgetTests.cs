/*
 * Checks two widgets: a line drawn between nodes, and an image filled from a web address. The line
 * is judged by the quads that it paints. For the web pictures the connection gets a message
 * handler that answers within the test, and each picture's width tells which request it belongs
 * to, so the order of the answers can be turned round.
 */
using Varrowmede.Engine;
using Varrowmede.Engine.Sprites;
using Varrowmede.Engine.Ui;
using Varrowmede.Engine.Ui.Drawing;
using Varrowmede.Net;
using Varrowmede.Ui.Widgets.Spare;
using Varrowmede.Util;

namespace Varrowmede.Game.Tests.Ui;

public sealed class SpareWidgetTests : HostTest
{
    [Theory]
    [InlineData(500, 4, 17, 533)]
    [InlineData(75, 2, 28, 120)]
    [InlineData(40, 0, 0, 0)]
    public void A_linking_line_leaves_room_for_its_nodes(float length, int pieces, float left, float right)
    {
        var line = Show().Add(new UILinkingLine { Sprite = Sprite.Missing, radius = 50 });
        line.UpdatePoints([new(0, 0), new(length, 0)]);
        var quads = new QuadList();
        Host.Display.Paint(quads);

        Assert.Equal(pieces, quads.Count);
        // The line's X of 0 lies in the middle of the display, hence the shift by half its width.
        // A line of 40 is too short for nodes of radius 50 and paints nothing; DefaultIfEmpty then
        // supplies a 0, as Min and Max throw on an empty sequence.
        var across = quads.Corners.ToArray().Select(corner => corner.Position.X - Host.Display.Size.X / 2).DefaultIfEmpty();
        Assert.Equal((left, right), (MathF.Round(across.Min()), MathF.Round(across.Max())));
    }

    [Fact]
    public async Task Of_two_pictures_from_the_web_the_later_request_shows()
    {
        var (slow, fast) = (new TaskCompletionSource(), Task.CompletedTask);
        Host.SetService(new Connection(new Pictures(url => url.EndsWith("slower", StringComparison.Ordinal) ? slow.Task : fast)));
        var image = Show().Add<Image>();
        GameUtils.OverrideSpriteByURL(image, "https://pictures.example/slower");
        GameUtils.OverrideSpriteByURL(image, "https://pictures.example/fast");
        // Lets the first request be answered only after the second one has been made.
        slow.SetResult();
        while (image.Node.Get<Picture>()?.Source == null)
            Host.Tick();

        // One more tick in which a late answer could still replace the picture. "/fast" gives a
        // width of 5, "/slower" would give 7.
        Host.Tick();
        Assert.Equal("/fast".Length, image.Node.Get<Picture>()!.Source!.Size.X);
    }

    private Node Show()
    {
        var node = new Node("layer");
        node.Add<Rect>().Fill();
        node.Add<Canvas>();
        return node;
    }

    /// <summary>Answers each address with a picture as wide as its path is long.</summary>
    private sealed class Pictures(Func<string, Task> wait) : HttpMessageHandler
    {
        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken end)
        {
            var path = request.RequestUri!.AbsolutePath;
            await wait(path);
            // One row of pixels with four bytes each, so "/fast" makes 5 pixels from 20 bytes.
            var picture = new PixelPicture(path.Length, 1, new byte[path.Length * 4]);
            return new HttpResponseMessage { Content = new ByteArrayContent(picture.Encode()) };
        }
    }
}
