/*
 * Makes sure that Preload runs its callback for a missing asset too, and that only the missing one
 * leaves something in the log.
 */
using Varrowmede.Engine;
using Varrowmede.Util;

namespace Varrowmede.Game.Tests.Util;

public sealed class SyncAssetLoaderTests : HostTest
{
    [Theory]
    [InlineData("b_dft")]
    [InlineData("effects/hit")]
    [InlineData("nothing")]
    public void Preload_calls_back_whatever_is_there(string address)
    {
        var isOver = false;
        new Node("owner").Add<Owner>().StartRoutine(SyncAssetLoader.Preload(address, () => isOver = true));
        // The bound of 100 ticks turns a callback that never comes into a failure instead of an
        // endless loop.
        for (var i = 0; i < 100 && !isOver; i++)
            Host.Tick();
        Assert.True(isOver);
        Assert.Equal(address == "nothing", Log.Count > 0);
    }

    private sealed class Owner : Component;
}
