/*
 * Checks which resource items SelectItemsToOffer picks for a need of 10000.
 */
namespace Movra.Game.Tests.City;

public class ResourceItemOfferTests
{
    /// <summary>
    /// Nothing is missing at 10000, so only an owned item remains. At 2000, the unowned items stop
    /// at 10000, which covers the missing 8000.
    /// </summary>
    [Theory]
    [InlineData(2000, "", "1000,5000,10000")]
    [InlineData(10000, "", "")]
    [InlineData(10000, "50000", "50000")]
    [InlineData(2000, "50000", "1000,5000,10000,50000")]
    public void Owned_items_small_items_and_the_first_sufficient_item_are_offered(int resourceAmount, string ownedItem,
        string expectedItems) =>
        Assert.Equal(expectedItems, string.Join(',', UIUseResourceItems.SelectItemsToOffer(
            ["1000", "5000", "10000", "50000"], resourceAmount, 10000, id => id == ownedItem ? 1 : 0,
            id => int.Parse(id, System.Globalization.CultureInfo.InvariantCulture))));
}
