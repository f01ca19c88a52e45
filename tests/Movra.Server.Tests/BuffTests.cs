using System.Text.Json.Nodes;
using static Movra.Server.Tests.BuffStats;

namespace Movra.Server.Tests;

/// <summary>Checks that every buff in the tables changes the right value by the right amount.</summary>
public class BuffTests
{
    private const double BuffSize = 0.5;

    private static readonly string[] s_buffColumns = ["effect", "buff_effect", "effect_show", "buff", "vip_time_buff"];

    [Fact]
    public async Task Every_buff_in_the_tables_changes_its_value_by_the_right_amount()
    {
        await using var game = await TestGame.Start(stage: "late");
        // Buffs from items are temporary, all others are permanent.
        var buffs = TestGame.Tables()
            .SelectMany(table => FindBuffs(table.Rows, "").Select(buff => (buff, IsTimed: table.Name == "item")))
            .Distinct().OrderBy(buff => buff.buff, StringComparer.Ordinal).ToList();
        Assert.InRange(buffs.Count, 50, 500);

        var faults = new List<string>();
        foreach (var (buff, isTimed) in buffs)
        {
            var (change, measure) = FindMeasure(buff);
            var size = change is Change.Multiplies or Change.Divides ? BuffSize : 2;
            var (plain, raised) = (MeasureWith(0), MeasureWith(size));
            var expected = change switch
            {
                Change.Multiplies => plain * (1 + BuffSize),
                Change.Divides => plain / (1 + BuffSize),
                _ => plain + size,
            };
            // Allows for rounding to whole numbers.
            if (change == Change.ChangesOtherwise ? plain == raised : plain < 1 && change != Change.Adds
                || Math.Abs(raised - expected) > 1 + (expected / 100))
                faults.Add($"{buff}{(isTimed ? " of an item" : "")}: {plain} becomes {raised}");

            double MeasureWith(double value)
            {
                var measured = double.NaN;
                var exception = Record.Exception(() => game.InTransaction<int>(tx =>
                {
                    var lord = tx.PlayerOf(1);
                    (lord.Data["update_buff"], lord.Data["time_buff"]) = (new JsonObject(), new JsonObject());
                    if (isTimed)
                        lord.SetTimedBuff(buff, value, tx.Now + 60);
                    else
                        lord.Data["update_buff"]![buff] = value;
                    measured = measure(lord);
                    throw new UndoException();
                }));
                if (exception is not UndoException)
                    faults.Add($"{buff}: {exception}");
                return measured;
            }
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    private static IEnumerable<string> FindBuffs(JsonObject rows, string target) =>
        from member in rows
        let tree = member.Value as JsonObject
        where tree != null
        from buff in s_buffColumns.Contains(member.Key)
            ? tree.Select(effect =>
                char.IsAsciiDigit(effect.Key[0]) ? effect.Key : target == "" ? "" : $"{target}_{effect.Key}")
            : FindBuffs(tree, tree.Text("target_f"))
        where buff != ""
        select buff;

    private sealed class UndoException : Exception;
}
