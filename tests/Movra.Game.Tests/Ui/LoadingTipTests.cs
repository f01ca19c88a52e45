/*
 * Checks that TipManager first picks a category by weight and then a tip of its type, with type 4
 * taking its name from the items instead.
 */
namespace Movra.Game.Tests.Ui;

public class LoadingTipTests : GameTest
{
    /// <summary>
    /// Weight 0 is passed over unless all weights are 0, where the last category is used. Type 3
    /// has no tips, giving null.
    /// </summary>
    [Theory]
    [InlineData("""{"1":{"prob":0,"t_type":"1"},"2":{"prob":10,"t_type":"2"}}""", "second")]
    [InlineData("""{"1":{"prob":0,"t_type":"2"},"2":{"prob":0,"t_type":"1"}}""", "first")]
    [InlineData("""{"1":{"prob":5,"t_type":"4"}}""", "rare item")]
    [InlineData("""{"1":{"prob":5,"t_type":"3"}}""", null)]
    public void Tips_come_from_categories_chosen_by_weight(string categories, string? expectedName)
    {
        Files.Add("config/tip_category.json", categories);
        Files.Add("config/tip.json", """
            {"a":{"t_type":"1","name":"first"},"b":{"t_type":"2","name":"second"},"c":{"t_type":"4","name":"replaced"}}
            """);
        Files.Add("config/item.json",
            """{"a":{"quality":4,"name":"rare item"},"b":{"quality":5,"name":"other item"}}""");
        TipManager.instance!.Init();
        // Repeated because the choice is random.
        for (var i = 0; i < 20; i++)
            Assert.Equal(expectedName, TipManager.instance.SelectOneTip()?.GetString("name"));
    }
}
