/*
 * Asks the package rules directly, with a player fixture and a small config table in place of a
 * running game. The beginner and timed packages are marked as shown through SavePackagePop, after
 * which the same question must be answered with no. The weapon rule instead gets the number of
 * earlier offers as an argument.
 */
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Game.Tests.Player;
using Varrowmede.Meta.Shop;

namespace Varrowmede.Game.Tests.Meta;

/// <summary>When packages open by themselves. None is on offer yet, so the rules are asked directly.</summary>
public sealed class PackageTests : IDisposable
{
    private readonly PlayerFixture world = new();

    /// <summary>
    /// The limits used below come from this row: 600 for the beginner package and 3600 for weapons.
    /// Columns are parted by tabs, so spaces would break the table.
    /// </summary>
    public PackageTests() => KTableManager.Instance.LoadOneTable(
        "game_config", "id\tbeginner_pack_popup_time\tbeginner_pack_popup_level\tweapon_pack_popup_time\n1\t600\t200201\t3600");

    public void Dispose() => world.Dispose();

    [Fact]
    public void Each_package_opens_once()
    {
        var beginner = new KTableIapStore.Entry { Id = 1, Type = IapItemType.BEGINNER };
        // The limit itself is still too early: 600 remaining is not due, 599 is.
        Assert.False(KPackageLogic.IsBeginnerDue(world.Player, beginner, remain: 600));
        Assert.True(KPackageLogic.IsBeginnerDue(world.Player, beginner, remain: 599));
        world.Player.SavePackagePop(beginner);
        Assert.False(KPackageLogic.IsBeginnerDue(world.Player, beginner, remain: 599));

        var timed = new KTableIapStore.Entry { Id = 2, Type = IapItemType.PAID };
        Assert.True(KPackageLogic.IsPackageDue(world.Player, timed));
        world.Player.SavePackagePop(timed);
        Assert.False(KPackageLogic.IsPackageDue(world.Player, timed));
        Assert.False(KPackageLogic.IsPackageDue(world.Player, beginner));
    }

    /// <summary>
    /// The first weapon offer comes at any remaining time above 0, the second only below 3600, and
    /// there is no third. So 3599 with one offer made gives 2, while 3600 gives null; other package
    /// types give null too.
    /// </summary>
    [Theory]
    [InlineData(IapItemType.WEAPON, 9999, 0, 1)]
    [InlineData(IapItemType.WEAPON, 3600, 1, null)]
    [InlineData(IapItemType.WEAPON, 3599, 1, 2)]
    [InlineData(IapItemType.WEAPON, 3599, 2, null)]
    [InlineData(IapItemType.WEAPON, 0, 0, null)]
    [InlineData(IapItemType.PAID, 9999, 0, null)]
    public void A_weapon_is_offered_at_first_and_before_it_goes(IapItemType type, long remain, int offered, int? next) =>
        Assert.Equal(next, KPackageLogic.NextWeaponOffer(new KTableIapStore.Entry { Type = type }, remain, offered));
}
