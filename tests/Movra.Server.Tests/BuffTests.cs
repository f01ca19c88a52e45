using System.Text.Json.Nodes;
using static Movra.Server.Tests.BuffStats;

namespace Movra.Server.Tests;

/// <summary>What a table gives as a buff moves a figure of the game by that much.</summary>
public class BuffTests
{
    private const double Raise = 0.5;

    private static readonly string[] s_columns = ["effect", "buff_effect", "effect_show", "buff", "vip_time_buff"];

    [Fact]
    public async Task Every_buff_that_a_table_gives_moves_its_figure_by_that_much()
    {
        await using var game = await TestGame.Start(stage: "late");
        // Those of items run for a while, all others last.
        var given = TestGame.Tables()
            .SelectMany(table => Given(table.Rows, "").Select(buff => (buff, IsTimed: table.Name == "item")))
            .Distinct().OrderBy(buff => buff.buff, StringComparer.Ordinal).ToList();
        Assert.InRange(given.Count, 50, 500);

        var wrong = new List<string>();
        foreach (var (buff, isTimed) in given)
        {
            var (change, figure) = Of(buff);
            var raise = change is Change.Up or Change.Down ? Raise : 2;
            var (plain, raised) = (Measure(0), Measure(raise));
            var expected = change switch
            {
                Change.Up => plain * (1 + Raise),
                Change.Down => plain / (1 + Raise),
                _ => plain + raise,
            };
            // Whole numbers leave a fraction.
            if (change == Change.Other ? plain == raised : plain < 1 && change != Change.Plus
                || Math.Abs(raised - expected) > 1 + (expected / 100))
                wrong.Add($"{buff}{(isTimed ? " of an item" : "")}: {plain} becomes {raised}");

            double Measure(double value)
            {
                var measured = double.NaN;
                var end = Record.Exception(() => game.InTransaction<int>(tx =>
                {
                    var lord = tx.PlayerOf(1);
                    (lord.Data["update_buff"], lord.Data["time_buff"]) = (new JsonObject(), new JsonObject());
                    if (isTimed)
                        lord.SetTimedBuff(buff, value, tx.Now + 60);
                    else
                        lord.Data["update_buff"]![buff] = value;
                    measured = figure(lord);
                    throw new Undo();
                }));
                if (end is not Undo)
                    wrong.Add($"{buff}: {end}");
                return measured;
            }
        }
        Assert.True(wrong.Count == 0, string.Join('\n', wrong));
    }

    private static IEnumerable<string> Given(JsonObject rows, string target) =>
        from member in rows
        let tree = member.Value as JsonObject
        where tree != null
        from buff in s_columns.Contains(member.Key)
            ? tree.Select(effect =>
                char.IsAsciiDigit(effect.Key[0]) ? effect.Key : target == "" ? "" : $"{target}_{effect.Key}")
            : Given(tree, tree.Text("target_f"))
        where buff != ""
        select buff;

    private sealed class Undo : Exception;
}
