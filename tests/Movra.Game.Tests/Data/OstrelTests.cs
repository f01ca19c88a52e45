using System.Runtime.Serialization;

namespace Movra.Game.Tests.Data;

/// <summary>Tests how the client reads and writes JSON.</summary>
public class OstrelTests
{
    [Theory]
    [InlineData("""{"b":1,"a":[1,2.5],"b":2}""", """{"b":2,"a":[1,2.5]}""")]
    [InlineData("""{,"a":1 "b":2,,} trailing""", """{"a":1,"b":2}""")]
    [InlineData("""["x",1,true,2.5,{"a":1},[1,2]]""", """["x","1","True","2.5","{\"a\":1}","[1,2]"]""")]
    [InlineData("""[1,"x",null,[]]""", """[1,"x",null,[]]""")]
    [InlineData("[4294967301,-1]", "[5,-1]")]
    [InlineData("9007199254740993", "9007199254740992")]
    [InlineData("4294967301", "4294967301")]
    [InlineData("[0.1,1e7,12345678.9,1e-5]", "[0.1,1E+07,1.234568E+07,1E-05]")]
    [InlineData("1e20", "1E+20")]
    [InlineData("0.30000000000000004", "0.30000000000000004")]
    [InlineData("""  "a\"\\\/\b\f\n\r\t\u00e9\ud83d\ude00\q" """, "\"a\\\"\\\\/\\b\\f\\n\\r\\té😀\"")]
    public void Text_is_parsed_and_written_in_a_uniform_format(string text, string expected) =>
        Assert.Equal(expected, Ostrel.SerializeObject(Ostrel.DeserializeObject(text)));

    [Fact]
    public void First_element_decides_the_type_of_list()
    {
        (string Text, Type ListType)[] cases =
        [
            ("[1,2]", typeof(List<int>)), ("[1,2.0,3]", typeof(List<float>)), ("[1,\"x\"]", typeof(JsonArray)),
            ("[\"x\",1]", typeof(List<string>)),
            ("[]", typeof(JsonArray)), ("[{}]", typeof(JsonArray)), ("[1 2]", typeof(List<int>)),
        ];
        foreach (var (text, listType) in cases)
            Assert.IsType(listType, Ostrel.DeserializeObject(text));
    }

    [Fact]
    public void Fractions_are_calculated_in_a_fixed_order_of_operations()
    {
        // Replays of battles depend on exactly these results, even if another double is closer to the decimal number.
        var power = 1.0;
        for (var k = 1; k <= 20; k++)
        {
            power /= 10;
            Assert.Equal(7 * power, Ostrel.DeserializeObject("0." + new string('0', k - 1) + "7"));
        }
    }

    [Theory]
    [InlineData("")]
    [InlineData("  ")]
    [InlineData("{")]
    [InlineData("{\"token")]
    [InlineData("{\"a\"")]
    [InlineData("{\"a\":")]
    [InlineData("{\"a\" 1}")]
    [InlineData("[1,2")]
    [InlineData("\"a\\")]
    [InlineData("\"\\u12")]
    [InlineData("\"\\ud83d x\"")]
    [InlineData("\"\\ude00\"")]
    [InlineData("1.2.3")]
    [InlineData("1-2")]
    [InlineData("1e+")]
    [InlineData("1e63")]
    [InlineData("[1,+5]")]
    [InlineData("True")]
    [InlineData("[\"x\",null]")]
    [InlineData("""{"a":1e-2147483648}""")]
    [InlineData("""{"a":["",["",["",["",["",["",["",["",["",["",["",["",["",["",["",["",[""]]]]]]]]]]]]]]]]]}""")]
    public void Malformed_text_throws_an_error_that_does_not_reveal_the_text(string text)
    {
        var exception = Assert.Throws<SerializationException>(() => Ostrel.DeserializeObject(text));

        Assert.StartsWith("Invalid JSON string", exception.Message);
        Assert.DoesNotContain("token", exception.Message);
        Assert.Null(JsonTree.Parse(text));
    }

    [Fact]
    public void Deep_nesting_is_refused_when_reading_and_writing()
    {
        Assert.Null(JsonTree.Parse(string.Concat(Enumerable.Repeat("{\"a\":", 100_000))));
        Assert.Throws<SerializationException>(() => Ostrel.DeserializeObject(new string('[', 100_000)));

        var cyclicTree = new JsonTree();
        cyclicTree.SetSubJsonTree("self", cyclicTree);
        Assert.Null(Ostrel.SerializeObject(cyclicTree));
    }

    [Fact]
    public void Text_without_an_object_leaves_a_tree_unchanged()
    {
        var tree = JsonTree.Create("a", 1);

        Assert.False(tree.SetJsonString("[1]"));
        Assert.True(tree.SetJsonString("list.x", "[1]"));
        Assert.Equal("""{"a":1,"list":{"x":[1]}}""", tree.ToString());
    }
}
