/*
 * Collects the buff names from the game tables and tests them against a running game. FindBuffs
 * gathers the names, FindMeasure tells how a buff changes its value and how to read that value,
 * and MeasureWith reads it with the buff at zero and at the test size. Deviations and exceptions
 * go into one list, so a single run reports them together instead of stopping at the first.
 */
using System.Text.Json.Nodes;
using static Movra.Server.Tests.BuffMeasures;

namespace Movra.Server.Tests;

/// <summary>Checks that every buff in the tables changes the right value by the right amount.</summary>
public class BuffTests
{
    private const double BuffSize = 0.5;

    private static readonly string[] s_buffColumns = ["effect", "buff_effect", "effect_show", "buff", "vip_time_buff"];

    [Fact]
    public async Task Every_buff_in_the_tables_changes_its_value_by_the_right_amount()
    {
        await using var game = await TestGame.Start(startingState: "late");
        // Buffs from items are temporary, all others are permanent.
        var buffs = TestGame.Tables()
            .SelectMany(table => FindBuffs(table.Rows, "").Select(buff => (buff, IsTimed: table.Name == "item")))
            .Distinct().OrderBy(buff => buff.buff, StringComparer.Ordinal).ToList();
        // Without this check, a search that finds nothing would let the loop pass without testing
        // a single buff.
        Assert.InRange(buffs.Count, 50, 500);

        var errors = new List<string>();
        foreach (var (buff, isTimed) in buffs)
        {
            var (change, measure) = FindMeasure(buff);
            // Factors are tested with 0.5, the rest with 2. A normal value of 100 should thus
            // become 150, 66.7 or 102, give or take 1 plus one percent of the expected value.
            var size = change is Change.Multiplies or Change.Divides ? BuffSize : 2;
            var (normalValue, buffedValue) = (MeasureWith(0), MeasureWith(size));
            var expected = change switch
            {
                Change.Multiplies => normalValue * (1 + BuffSize),
                Change.Divides => normalValue / (1 + BuffSize),
                _ => normalValue + size,
            };
            // Tolerates small deviations, because the server rounds values.
            if (change == Change.ChangesOtherwise
                ? normalValue == buffedValue
                : normalValue < 1 && change != Change.Adds || Math.Abs(buffedValue - expected) > 1 + (expected / 100))
                errors.Add($"{buff}{(isTimed ? " of an item" : "")}: {normalValue} becomes {buffedValue}");

            double MeasureWith(double value)
            {
                var measured = double.NaN;
                var exception = Record.Exception(() => game.InTransaction<int>(tx =>
                {
                    var lord = tx.GetPlayer(1);
                    (lord.Data["update_buff"], lord.Data["time_buff"]) = (new JsonObject(), new JsonObject());
                    if (isTimed)
                        lord.SetTimedBuff(buff, value, tx.Now + 60);
                    else
                        lord.Data["update_buff"]![buff] = value;
                    measured = measure(lord);
                    // Leaves the transaction by an exception, so that the buff set here doesn't
                    // reach the next measurement.
                    throw new RollbackException();
                }));
                if (exception is not RollbackException)
                    errors.Add($"{buff}: {exception}");
                return measured;
            }
        }
        Assert.True(errors.Count == 0, string.Join('\n', errors));
    }

    /// <summary>
    /// Descends into nested objects until it meets a buff column. A key that begins with a digit is
    /// a complete name. Other keys get the surrounding target_f as a prefix, so "spd_build" under
    /// "10" becomes "10_spd_build", and are dropped if there is none.
    /// </summary>
    private static IEnumerable<string> FindBuffs(JsonObject rows, string targetType) =>
        from member in rows
        let column = member.Value as JsonObject
        where column != null
        from buff in s_buffColumns.Contains(member.Key)
            ? column.Select(effect =>
                char.IsAsciiDigit(effect.Key[0]) ? effect.Key : targetType == "" ? "" : $"{targetType}_{effect.Key}")
            : FindBuffs(column, column.Text("target_f"))
        where buff != ""
        select buff;

    private sealed class RollbackException : Exception;
}
