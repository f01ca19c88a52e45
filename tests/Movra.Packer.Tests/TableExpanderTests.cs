using Movra.Packer.Tables;

namespace Movra.Packer.Tests;

public class TableExpanderTests
{
    [Theory]
    // A row for each level, where later ones add to single levels.
    [InlineData("""{"{1..3}": {"time": "=n * 10"}, "2": {"site": [1]}}""",
        """{"1":{"time":10},"2":{"time":20,"site":[1]},"3":{"time":30}}""")]
    // Shared formulas, members that only some levels have, names of the level in texts.
    [InlineData("""
        {"{1..2}": {"$let": {"cost": "=100 * 1.5 ** n"},
                    "wood": "=Round(cost, 0)", "stone": "=n > 1 ? cost / 2 : null", "name": "level_{n}"}}
        """,
        """{"1":{"wood":150,"name":"level_1"},"2":{"wood":225,"stone":112.5,"name":"level_2"}}""")]
    // Lists, ids and a range within a range.
    [InlineData("""{"{B1,B2}": {"id": "{id}", "{m=1..2}": "=n * 10 + m"}}""",
        """{"B1":{"id":"B1","1":11,"2":12},"B2":{"id":"B2","1":21,"2":22}}""")]
    [InlineData("""{"{k=A,B}{1..2}": "=10 * k + n"}""", """{"A1":11,"A2":12,"B1":21,"B2":22}""")]
    // Numbers that read well; texts for other code keep their braces.
    [InlineData("""{"a": "=Nice(1437)", "b": "=Nice(7)", "c": "{0} of {1}", "d": true, "e": 0.5}""",
        """{"a":1450,"b":7,"c":"{0} of {1}","d":true,"e":0.5}""")]
    public void RangesAndFormulasAreWrittenOut(string source, string expected)
    {
        var file = Path.GetTempFileName();
        File.WriteAllText(file, source);
        Assert.Equal(expected, TableExpander.Expand(SourceJson.Read(file)).ToJsonString());
        File.Delete(file);
    }
}
