/*
 * Checks which resource items Filter offers when 10000 are needed.
 */
namespace Movra.Game.Tests.City;

public class ResourceHelpTests
{
    /// <summary>
    /// With 2000 held, 8000 are missing: 10000 is the first sufficient item, and 50000 appears only
    /// if owned.
    /// </summary>
    [Theory]
    [InlineData(2000, "", "1000,5000,10000")]
    [InlineData(10000, "", "")]
    [InlineData(10000, "50000", "50000")]
    [InlineData(2000, "50000", "1000,5000,10000,50000")]
    public void Owned_items_small_ones_and_the_first_sufficient_one_are_offered(int held, string owned,
        string offered) =>
        Assert.Equal(offered, string.Join(',', UIUseResourceItems.Filter(
            ["1000", "5000", "10000", "50000"], held, 10000, id => id == owned ? 1 : 0,
            id => int.Parse(id, System.Globalization.CultureInfo.InvariantCulture))));
}
