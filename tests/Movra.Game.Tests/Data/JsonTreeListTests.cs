namespace Movra.Game.Tests.Data;

public class JsonTreeListTests : HostTest
{
    [Fact]
    public void Lists_convert_their_elements()
    {
        var tree = JsonTree.Parse(
            """{"ids":[1,2],"mixed":[1,"2",true],"fractions":[1,2.5],"tree":{"a":3,"b":4},"text":"123"}""")!;

        Assert.Same(tree["ids"], tree.GetIntList("ids"));
        Assert.Equal([1, 2, 1], tree.GetIntList("mixed"));
        Assert.Equal([1, 2.5f], tree.GetFloatList("fractions"));
        Assert.Equal([49, 50, 51], tree.GetIntList("text"));
        Assert.Equal(["1", "2", "True"], tree.GetStringList("mixed"));
        Assert.Equal([3L, 4L], tree.GetObjectList("tree"));
    }

    [Fact]
    public void List_with_anything_but_trees_is_reported_and_read_as_empty()
    {
        var tree = JsonTree.Parse("""{"good":[{"a":1},null],"bad":[{"a":1},2]}""")!;

        Assert.Equal(2, tree.GetSubJsonTreeList("good").Count);
        Assert.Empty(tree.GetSubJsonTreeList("bad"));
        Assert.Single(Logged, line => line.Kind == LogSeverity.Exception);
    }

    [Fact]
    public void Shared_empty_list_is_cleared_and_reported_when_someone_added_to_it()
    {
        new JsonTree().GetIntList("a").Add(1);

        Assert.Empty(new JsonTree().GetIntList("b"));
        Assert.Contains(Logged, line => line.Text.Contains("s_emptyIntList is notEmpty:[1]"));
    }

    [Fact]
    public void Malformed_number_is_reported_and_gives_the_default()
    {
        var tree = JsonTree.Create("bad", "x", "empty", "");

        Assert.Equal(7, tree.GetFloat("bad", 7));
        Assert.Equal(7, tree.GetDouble("bad", 7));
        Assert.Equal(2, Logged.Count);
        Assert.Equal(7, tree.GetFloat("empty", 7));
        Assert.Equal(2, Logged.Count);
    }
}
