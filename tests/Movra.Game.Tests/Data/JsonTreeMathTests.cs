namespace Movra.Game.Tests.Data;

public class JsonTreeMathTests
{
    private static JsonTree CreateUnit() => JsonTree.Parse("""{"atk":100,"hp":5,"name":"wolf"}""")!;

    [Fact]
    public void Sums_and_products_change_numbers_only()
    {
        (Action<JsonTree> Change, string Expected)[] cases =
        [
            (t => t.AddNumberic(JsonTree.Create("atk", 10, "name", "x", "new", "5")),
                """{"atk":110,"hp":5,"name":"wolf"}"""),
            (t => t.AddNumberic(JsonTree.Create("hp", -8), true), """{"atk":100,"hp":0,"name":"wolf"}"""),
            (t => t.mulNumberic(JsonTree.Create("atk", 1.5, "mp", 2)), """{"atk":150,"hp":5,"name":"wolf","mp":0}"""),
            (t => t.AddByPercent(JsonTree.Create("atk", 0.2)), """{"atk":120,"hp":5,"name":"wolf"}"""),
            (t => t.AddByPercent(0.2f), """{"atk":120,"hp":6,"name":"wolf"}"""),
            (t => t.EachMulNumber(2), """{"atk":200,"hp":10,"name":"wolf"}"""),
        ];
        foreach (var (change, expected) in cases)
        {
            var unit = CreateUnit();
            change(unit);
            Assert.Equal(expected, unit.ToString());
        }
        Assert.Equal(-3, CreateUnit().AddFloat("hp", -8, true));
    }

    [Fact]
    public void Changing_prototype_members_copies_them_to_the_tree()
    {
        var unit = new JsonTree { prototype = CreateUnit() };
        unit.EachMulNumber(2);

        Assert.Equal((200, 100), (unit.GetInt("atk"), unit.prototype.GetInt("atk")));
        Assert.Equal("atk", new JsonTree { prototype = CreateUnit() }.GetFirstPair()?.Key);
    }

    [Fact]
    public void Texts_are_converted_up_to_the_first_part_that_is_not_a_number()
    {
        Assert.Equal([1, 2, 3], JsonTree.ToIntArray("1.2.3", '.'));
        Assert.Equal([1], JsonTree.ToIntArray("1,,3", ','));
        Assert.Equal([new ID_Count("101", 5)], JsonTree.ToID_CountArray(["101", "5", "102", "x", "103", "1"]));
        Assert.Equal([new ID_Count("G", 7)], JsonTree.ToID_CountArray(JsonTree.Create("G", "7")));
        Assert.Throws<FormatException>(() => JsonTree.ToID_CountArray(JsonTree.Create("G", "x")));
        Assert.Equal([new ID_Count("G", 0), new ID_Count("W", 2)],
            JsonTree.ToID_CountArray(JsonTree.ParseReceived("""{"G":"x","W":2}""")!));
    }

    [Fact]
    public void Sub_tree_is_found_at_any_depth()
    {
        var tree = JsonTree.Parse("""{"a":{"b":{"reward":{"G":1}}},"reward":5}""")!;

        Assert.Equal("""{"G":1}""", tree.GetJsonRecursive("reward")!.ToString());
        Assert.Null(tree.GetJsonRecursive("none"));
    }
}
