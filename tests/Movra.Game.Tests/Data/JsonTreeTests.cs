using System.Globalization;

namespace Movra.Game.Tests.Data;

public class JsonTreeTests
{
    private static JsonTree ParseTree(string text) =>
        JsonTree.Parse(text.Replace('\'', '"')) ?? throw new ArgumentException(text);

    [Theory]
    [InlineData("a.b.c", "5")]
    [InlineData("list.1.x", "7")]
    [InlineData("list. +1 .x", "7")]
    [InlineData("list.-1", "none")]
    [InlineData("list.99", "none")]
    [InlineData("list.x", "none")]
    [InlineData("ids.0", "none")] // a path doesn't reach into a list of numbers
    [InlineData("a.b.c.d", "none")]
    [InlineData("a..b", "none")]
    [InlineData("dotted.key", "whole")] // a key that equals the whole path takes precedence
    [InlineData("empty..x", "1")]
    [InlineData("nothing", "none")]
    public void Value_is_found_by_its_path(string path, string expected) => Assert.Equal(expected, ParseTree("""
        {'a': {'b': {'c': 5}}, 'list': [null, {'x': 7}], 'ids': [1, 2], 'dotted.key': 'whole', 'dotted': {'key': 'parts'},
         'empty': {'': {'x': 1}}, 'nothing': null}
        """).GetString(path, "none"));

    [Fact]
    public void Trees_based_on_received_data_tolerate_values_of_the_wrong_type()
    {
        var received = JsonTree.ParseReceived("""{"lv":{}}""")!;
        var (merged, mergedOwn) = (new JsonTree(), new JsonTree());
        merged.Merge(received);
        mergedOwn.MergeOwn(received);
        Assert.All([merged, mergedOwn, new JsonTree { prototype = received }],
            static tree => Assert.Equal(1, tree.GetInt("lv", 1)));
    }

    [Fact]
    public void Writing_creates_missing_trees_along_the_path()
    {
        var tree = new JsonTree();
        tree.SetInt("a", 3);
        tree.SetInt("a.b.c", 5);
        tree.SetString("x.y", "one", true);

        Assert.Equal("""{"a":{"b":{"c":5}},"x.y":"one"}""", tree.ToString());
        Assert.False(tree.Remove("gone.b"));
        Assert.True(tree.GetSubJsonTree("gone")!.IsEmpty);
        Assert.True(tree.Remove("a.b"));
        Assert.Equal(0, tree.GetInt("a.b.c"));
    }

    [Fact]
    public void Members_keep_their_order_and_new_members_take_freed_positions()
    {
        var tree = ParseTree("{'a': 1, 'b': 2, 'c': 3, 'd': 4}");
        tree.SetInt("b", 9);
        tree.Remove("a");
        tree.Remove("c");
        foreach (var key in "xyz")
            tree.SetInt(key.ToString(), 0);

        Assert.Equal("y,b,x,d,z", string.Join(',', tree.Keys));
    }

    [Fact]
    public void Members_stay_correct_after_many_changes()
    {
        var random = new Random(5);
        var tree = new JsonTree();
        var slots = new List<(string? Key, int Value)>();
        var freed = new Stack<int>();
        for (var i = 0; i < 5000; i++)
        {
            var key = $"k{random.Next(i < 2500 ? 6 : 200)}";
            var slot = slots.FindIndex(p => p.Key == key);
            if (random.Next(3) == 0)
            {
                Assert.Equal(slot >= 0, tree.Remove(key));
                if (slot < 0)
                    continue;
                slots[slot] = default;
                freed.Push(slot);
                continue;
            }
            tree.SetInt(key, i);
            if (slot < 0 && !freed.TryPop(out slot))
            {
                slot = slots.Count;
                slots.Add(default);
            }
            slots[slot] = (key, i);
        }

        var members = slots.Where(p => p.Key is not null).ToList();
        Assert.Equal(members.Select(p => p.Key), tree.Keys);
        Assert.All(members, p => Assert.Equal(p.Value, tree.GetInt(p.Key!)));
        Assert.Equal(tree.ToString(), JsonTree.Parse(tree.ToString())!.ToString());
        Assert.Throws<InvalidOperationException>(() =>
        {
            foreach (var (key, _) in tree)
                tree.SetInt(key + "new", 1);
        });
    }

    [Fact]
    public void Values_are_converted_to_integers_or_rejected()
    {
        (object Value, int Expected)[] cases =
        [
            ((1L << 32) + 1, 1), (uint.MaxValue, -1), (2.5, 2), (3.5f, 4), (4294967301.0, 5), (" -12 ", -12),
            ("", 0), (true, 1), ((short)7, 7),
        ];
        foreach (var (value, expected) in cases)
            Assert.Equal(expected, JsonTree.Create("v", value).GetInt("v", 7));

        Assert.Throws<FormatException>(() => JsonTree.Create("v", "abc").GetInt("v"));
        Assert.Throws<InvalidCastException>(() => JsonTree.Create("v", new JsonTree()).GetInt("v"));
        Assert.Throws<OverflowException>(() => JsonTree.Create("v", 70000).GetInt16("v"));
        Assert.Equal(DayOfWeek.Friday, JsonTree.Create("v", 0).GetEnum("v", DayOfWeek.Friday));
    }

    [Fact]
    public void Numbers_are_formatted_the_same_in_every_culture()
    {
        var previousCulture = CultureInfo.CurrentCulture;
        var commaCulture = (CultureInfo)CultureInfo.InvariantCulture.Clone();
        commaCulture.NumberFormat.NumberDecimalSeparator = ",";
        commaCulture.NumberFormat.NegativeSign = "~";
        CultureInfo.CurrentCulture = commaCulture;
        try
        {
            var tree = JsonTree.Create("f", 0.1f + 0.2f, "d", -2.5, "i", -3, "s", "1.5");

            Assert.Equal("0.3 -2.5 -3", $"{tree.GetString("f")} {tree.GetString("d")} {tree.GetString("i")}");
            Assert.Equal("""{"f":0.3,"d":-2.5,"i":-3,"s":"1.5"}""", tree.ToString());
            Assert.Equal(["x", "-1.5"], JsonTree.Parse("""{"l":["x",-1.5]}""")!.GetStringList("l"));
            Assert.Equal(1.5f, tree.GetFloat("s"));
        }
        finally
        {
            CultureInfo.CurrentCulture = previousCulture;
        }
    }

    [Fact]
    public void Prototype_supplies_missing_values()
    {
        var prototype = ParseTree("{'hp': 100, 'name': 'wolf', 'sub': {'x': 1}}");
        var unit = ParseTree("{'id': 1, 'sub': 'own'}");
        unit.prototype = prototype;
        unit.prototype = unit; // ignored, because a tree can't be its own prototype

        Assert.Equal(100, unit.GetInt("hp"));
        // The unit's string "sub" hides the prototype's tree of the same name.
        Assert.Null(unit.GetSubJsonTree("sub"));
        Assert.Equal("id,sub,hp,name", string.Join(',', unit.Keys));
        Assert.Equal(2, unit.Count);
        unit.SetInt("hp", 5);
        Assert.Equal("""{"id":1,"sub":"own","hp":5,"name":"wolf"}""", unit.ToString());
        Assert.Equal(100, prototype.GetInt("hp"));
    }

    [Fact]
    public void Frozen_tree_refuses_every_write()
    {
        var tree = JsonTree.Create("a.b", 1);
        tree.frozen = true;
        Action[] writes =
        [
            () => tree.SetInt("a", 1), () => tree.SetString("n", ""), () => tree["a"] = 1, () => tree.Add("n", 1),
            () => tree.Remove("a"), tree.Clear, () => tree.SetJsonString("n", "1"), () => tree.AddInt("a", 1),
            () => JsonTree.Empty.SetInt("a", 1), () => tree.Merge(JsonTree.Create("a", 1)),
        ];
        foreach (var write in writes)
            Assert.Equal("jsontree is frozen!", Assert.Throws<InvalidOperationException>(write).Message);
        JsonTree.Empty.frozen = false;
        Assert.True(JsonTree.Empty.frozen);

        tree.Replace(ParseTree("{'a': {'c': 2}}"));
        Assert.Equal("""{"a":{"b":1,"c":2}}""", tree.ToString());
    }

    [Fact]
    public void Frozen_key_refuses_only_strings()
    {
        var tree = new JsonTree();
        tree.FreezeKey("uid");

        Assert.Equal("uid is frozen!",
            Assert.Throws<InvalidOperationException>(() => tree.SetString("uid", "x")).Message);
        tree.SetInt("uid", 1);
        Assert.Equal(1, tree.GetInt("uid"));
    }

    [Fact]
    public void Freed_tree_refuses_writes_until_it_is_allocated_again()
    {
        var tree = JsonTree.Create("a", 1, "b.c", 2, "odd");
        Assert.Equal("""{"a":1,"b":{"c":2}}""", tree.ToString());
        tree.prototype = JsonTree.Empty;

        JsonTree.FreeJsonTree(tree);
        Assert.Throws<InvalidOperationException>(() => tree.SetInt("a", 1));
        Assert.Throws<InvalidOperationException>(() => JsonTree.FreeJsonTree(tree));

        var reusedTree = JsonTree.AllocateJsonTree();
        Assert.Same(tree, reusedTree);
        Assert.NotSame(tree, JsonTree.AllocateJsonTree());
        Assert.True(reusedTree.IsEmpty && !reusedTree.frozen && reusedTree.prototype is null);
    }

    [Fact]
    public void Clone_copies_nested_trees_and_merge_shares_them()
    {
        var source = JsonTree.Create("i", 5, "f", 0.1f, "t", DateTime.Now, "s.list", new List<int> { 1 });
        var copy = source.Clone();
        copy.GetIntList("s.list").Add(2);
        var merged = new JsonTree();
        merged.Merge(source);
        merged.SetInt("s.seen", 1);

        Assert.Equal((5L, 0.1, "not supported"), (copy["i"], copy["f"], copy["t"]));
        Assert.Equal("""{"list":[1],"seen":1}""", source.GetJson("s"));
    }

    [Fact]
    public void Replace_merges_nested_trees()
    {
        var tree = ParseTree("{'x': 1, 'y': {'p': 1, 'q': 2}}");
        tree.Replace(ParseTree("{'x': 1.0, 'y': {'q': 3}, 'z': 4}"));

        Assert.Equal("""{"x":1,"y":{"p":1,"q":3},"z":4}""", tree.ToString());
        Assert.IsType<double>(tree["x"]);
    }
}
