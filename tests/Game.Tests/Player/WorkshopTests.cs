/*
 * Tests crafting a weapon from materials, using it once and taking it apart again. The player
 * starts with 100 gems and each craft costs 10, besides the materials laid in. The workshop holds
 * the crafted weapon until it is consumed or decomposed, and that state has to survive a save and
 * a login.
 */
using Varrowmede.Player;
using Varrowmede.Protocol;

namespace Varrowmede.Game.Tests.Player;

public sealed class WorkshopTests : IDisposable
{
    private const int TwoSparrows = 5102;

    private static readonly GameItem Nail = new(PlayerFixture.Nail, 1);

    private readonly PlayerFixture world = new();

    private UserData Player => world.Player;

    public void Dispose() => world.Dispose();

    /// <summary>
    /// One nail makes 5101 and two make 5102. Nine gems are one too few, and two nails laid in with
    /// only one held is an error of its own kind.
    /// </summary>
    [Theory]
    [InlineData(2, 100, 5, CraftResultCode.OK, TwoSparrows)]
    [InlineData(1, 100, 5, CraftResultCode.OK, 5101)]
    [InlineData(2, 9, 5, CraftResultCode.COST_NOT_ENOUGH, null)]
    [InlineData(2, 100, 1, CraftResultCode.EXCEPTION, null)]
    public void Enough_of_its_materials_wake_a_weapon_and_a_failure_costs_nothing(
        int nails, int gems, int held, CraftResultCode expected, int? weapon)
    {
        Player.CostItem(Currency.GEM, 100 - gems, "test");
        Player.AddItem(PlayerFixture.Nail, held, "test");
        // The trailing null is an empty slot and must not disturb the craft.
        var result = Player.Workshop.Craft([.. Enumerable.Repeat(Nail, nails), null]);
        Assert.Equal((expected, weapon), (result.Result, Player.Workshop.GetCraftedWeapon()?.WeaponId));
        // A success takes 10 gems and the nails used; a failure leaves both amounts as they were.
        Assert.Equal(
            result.Is(CraftResultCode.OK) ? (gems - 10, held - nails) : (gems, held),
            (Player.GetGem(), Player.GetItemCountByItemId(PlayerFixture.Nail)));
    }

    [Fact]
    public void A_weapon_serves_once_or_gives_materials_back()
    {
        Player.AddItem(PlayerFixture.Nail, 4, "test");
        List<GameItem> remains = [];
        Assert.Equal(PickRewardResultCode.EXCEPTION, Player.Workshop.DecomposeCraftedWeapon(remains));

        Player.Workshop.Craft([Nail, Nail]);
        // Logging in with the saved record shows that the waiting weapon is part of it.
        world.Login(world.Save().Data);
        Assert.Equal(TwoSparrows, Player.ConsumeCraftedWeapon()?.ItemId);
        Assert.Null(Player.ConsumeCraftedWeapon());

        Player.Workshop.Craft([Nail, Nail]);
        Assert.Equal(PickRewardResultCode.OK, Player.Workshop.DecomposeCraftedWeapon(remains));
        // Of 4 nails each craft took 2, and the 2 of the second come back, reported in one stack.
        Assert.Equal((2, 2), (Player.GetItemCountByItemId(PlayerFixture.Nail), Assert.Single(remains).Count));
        Assert.Null(Player.Workshop.GetCraftedWeapon());
    }
}
