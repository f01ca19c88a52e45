/*
 * Checks how the client's bag changes and how it is listed, calling the item controller directly
 * for a player without a server. Each test writes its starting state to the property store or to
 * configuration tables, calls the controller and reads the result back. The controller works on
 * that same store, so the tests can compare the amount it reports with the entry that is really
 * there.
 */
namespace Movra.Game.Tests.Items;

public sealed class BagTests : ItemTest
{
    /// <summary>
    /// X starts at 5. Removing 3 leaves 2, while removing 5 or setting -3 ends at 0 and drops the
    /// key. D is a currency, so adding 50 raises the new player's 100 to 150 without creating an
    /// entry in the bag.
    /// </summary>
    [Theory]
    [InlineData("remove", "X", 5, 0, false)]
    [InlineData("remove", "X", 3, 2, true)]
    [InlineData("remove", "Y", 1, 0, false)]
    [InlineData("set", "X", -3, 0, false)]
    [InlineData("set", "Y", 4, 4, true)]
    [InlineData("add", "X", 2, 7, true)]
    [InlineData("add", "D", 50, 150, false)]
    public void Amounts_change_in_the_bag_or_the_currencies_and_empty_entries_are_removed(string change, string id,
        int amount, int remaining,
        bool isInBag)
    {
        Store.SetInt("bagView.item_list.X", 5);
        switch (change)
        {
            case "remove": Items.RemoveItemData(id, amount); break;
            case "set": Items.SetItemData(id, amount); break;
            default: Items.AddItemData(id, amount); break;
        }
        Assert.Equal(remaining, Items.GetAllKindsItemCount(id));
        Assert.Equal(isInBag, Store.GetSubJsonTree("bagView.item_list")!.ContainsKey(id));
    }

    [Fact]
    public void A_resource_may_exceed_two_billion()
    {
        // The amount exceeds the largest int, 2,147,483,647, so it must remain a 64-bit number in
        // the store, in the addition and in the returned count.
        Store.SetInt64("user_info.score.R", 3_000_000_000);
        Items.AddItemData("R", 5);
        Assert.Equal(3_000_000_005, Items.GetAllKindsItemCount("R"));
    }

    [Fact]
    public void Lists_contain_owned_and_purchasable_items_and_the_hallows_free_item_first()
    {
        SetTable("item", """
            {"A":{"id":"A","type":15},"B":{"id":"B","type":15,"quick_buy":1},"C":{"id":"C","type":15},
             "F":{"id":"F","type":15,"quick_buy":1},"O":{"id":"O","type":16}}
            """);
        SetTable("hallows", """{"H1":{"item":"F","cd":60}}""");
        // A is neither owned nor purchasable, O has another type and "gone" has no row in the
        // table, so none of them may appear in the lists below.
        Store.UpdatePropertySet(
            new JsonTree { ["bagView.item_list"] = JsonTree.Parse("""{"C":2,"O":1,"F":1,"gone":3}""") });
        Assert.Equal((string[])["C", "F"], GetIds(Items.GetBagItemsByType(15)));

        Store.UpdatePropertySet(new JsonTree { ["lord.hallows.list"] = JsonTree.Parse("""{"H1":{"on":1,"u_t":0}}""") });
        Assert.Equal((string[])["F", "C"], GetIds(Items.GetBagItemsByType(15)));
        Assert.Equal((string[])["F", "B", "C"], GetIds(Items.GetItemsByTypeForUse(15)));
        // With u_t in the future, F is no longer free and loses its place at the front.
        Store.SetInt("lord.hallows.list.H1.u_t", Now + 100);
        Assert.Equal((string[])["B", "C", "F"], GetIds(Items.GetItemsByTypeForUse(15)));
    }

    [Fact]
    public void Equipment_is_updated_without_replacing_its_objects()
    {
        Store.UpdatePropertySet(new JsonTree
        {
            ["bagView.hero_equip_new"] = JsonTree.Parse("""
                {"1":{"id":"E","num":1,"exp":0},"2":{"id":"E","num":1},"3":{"id":"E","num":1}}
                """),
        });
        var equipment = Items.GetHeroEquip("1");
        // The argument is the complete new state: piece 3 is dropped because it is missing, piece
        // 2 because its num is 0.
        Items.UpdateHeroEquip(
            JsonTree.Parse("""{"1":{"id":"E","num":1,"exp":30},"2":{"num":0},"4":{"id":"E","num":1}}"""));

        Assert.Same(equipment, Items.GetHeroEquip("1"));
        Assert.Equal(30, equipment!.GetInt("exp"));
        Assert.Equal((string[])["1", "4"], Store.GetSubJsonTree("bagView.hero_equip_new")!.GetKeys());

        // Passes the store's own object, as happens after a request for the whole bag.
        equipment["num"] = 0;
        Items.UpdateHeroEquip(Store.GetSubJsonTree("bagView.hero_equip_new"));
        Assert.Null(Items.GetHeroEquip("1"));
    }

    [Fact]
    public void Equal_pieces_of_equipment_form_a_stack()
    {
        SetTable("item", """{"E":{"id":"E","type":3}}""");
        SetTable("hero_eq",
            """{"E":{"0":{"hero_type":1,"pos":2,"exp_num":10,"cost_exp":0},"1":{"exp_num":50,"cost_exp":40}}}""");
        // Pieces 1 and 2 are each worth 10 + 5 = 15 and share a stack. Piece 3 has passed the
        // cost_exp of 40, so it is worth 50 + 45 = 95. The stacks' ids count up from the 7 passed
        // in.
        Items.UpdateHeroEquip(JsonTree.Parse("""
            {"1":{"id":"E","num":1,"exp":5},"2":{"id":"E","num":1,"exp":5},"3":{"id":"E","num":1,"exp":45}}
            """));

        var stacks = Items.EquipClassified(7, null);
        Assert.Equal([(7, 2, 15), (8, 1, 95)], stacks.Select(stack => (stack.TempId, stack.Count, stack.TotalExp)));
        Assert.Equal((string[])["1", "2"], stacks[0].Uids);
        Assert.Equal(3, Items.GetHeroPosCanOnEquipList(JsonTree.Create("hero_type", 1), 2, true).Count);
    }

    private static IEnumerable<string> GetIds(List<JsonTree> rows) => rows.Select(row => row.GetString("id"));
}
