using Movra.Packer.Tables;

namespace Movra.Packer.Tests;

public class TableExpanderTests
{
    [Theory]
    // A range creates a row for each number. Later members add columns to single rows.
    [InlineData("""{"{1..3}": {"time": "=n * 10"}, "2": {"site": [1]}}""",
        """{"1":{"time":10},"2":{"time":20,"site":[1]},"3":{"time":30}}""")]
    // Rows can share formulas, leave out columns for some numbers, and contain the number in texts.
    [InlineData("""
        {"{1..2}": {"$let": {"cost": "=100 * 1.5 ** n"},
                    "wood": "=Round(cost, 0)", "stone": "=n > 1 ? cost / 2 : null", "name": "level_{n}"}}
        """,
        """{"1":{"wood":150,"name":"level_1"},"2":{"wood":225,"stone":112.5,"name":"level_2"}}""")]
    // Keys can be lists, rows can contain their id, and ranges can be nested.
    [InlineData("""{"{B1,B2}": {"id": "{id}", "{m=1..2}": "=n * 10 + m"}}""",
        """{"B1":{"id":"B1","1":11,"2":12},"B2":{"id":"B2","1":21,"2":22}}""")]
    [InlineData("""{"{k=A,B}{1..2}": "=10 * k + n"}""", """{"A1":11,"A2":12,"B1":21,"B2":22}""")]
    // Nice() returns a rounded number. Placeholders for other code, such as {0}, stay.
    [InlineData("""{"a": "=Nice(1437)", "b": "=Nice(7)", "c": "{0} of {1}", "d": true, "e": 0.5}""",
        """{"a":1450,"b":7,"c":"{0} of {1}","d":true,"e":0.5}""")]
    public void RangesAndFormulasAreExpanded(string source, string expected)
    {
        var file = Path.GetTempFileName();
        File.WriteAllText(file, source);
        Assert.Equal(expected, TableExpander.Expand(SourceJson.Read(file)).ToJsonString());
        File.Delete(file);
    }
}
