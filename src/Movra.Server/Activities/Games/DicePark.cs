using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// The dice park, a board game. Players move along the cells in "touzi", and completed laps earn chests. Cells with a
/// factor multiply the next prize.
/// </summary>
internal static class DicePark
{
    public const string StateKey = "park";

    /// <summary>The type of the theme activity that doubles the park's prizes while it is active.</summary>
    private const string DoubledPrizesType = "11";

    public static JsonObject View(Player player)
    {
        var state = StateOf(player);
        return new JsonObject
        {
            ["e_t"] = Themes.ClaimEndOf(Themes.RequireClaimablePeriod(player)), ["last_time"] = state.Long("last_time"),
            ["s"] = state.Int("s"),
            ["c"] = state.Int("c"), ["turns"] = state.Int("c"), ["rewardFlag"] = state.CopyOf("rewardFlag"),
        };
    }

    /// <returns>The numbers that were thrown.</returns>
    public static JsonArray ThrowDice(Player player, int throws)
    {
        var state = StateOf(player);
        var board = player.Tables["touzi"];
        if (player.FinishedLevel(Player.CastleSlot) < player.Tables["f_funtion_unlock_h5"].Int("DICE.build_lv"))
            throw RefusalException.Impossible();
        if (throws == 1 && state.Long("last_time") < Calendar.DayStart(player.Now))
            state["last_time"] = player.Now;
        else
            player.ChangeGoods("DICE", -throws);
        var results = Enumerable.Range(0, throws).Select(_ => player.Tx.Random.Next(1, 7)).ToList();
        foreach (var result in results)
        {
            for (var steps = result; steps > 0; steps = CurrentCell().Int("big_gift"))
            {
                var (laps, cell) = Math.DivRem(state.Int("s") + steps, board.Count);
                state["c"] = state.Int("c") + laps;
                state["s"] = cell;
            }
            var factor = Math.Max(1, state.Int("factor"));
            state["factor"] = factor * CurrentCell().Int("multiple");
            player.Gain(CurrentCell().At("show")
                .MultiplyBy(Themes.IsActive(player, DoubledPrizesType) ? 2 * factor : factor));
        }
        return results.ToJsonArray();

        JsonNode? CurrentCell() => board[$"{state.Int("s")}"];
    }

    public static void OpenChest(Player player, int laps)
    {
        var state = StateOf(player);
        var chest = player.Tables["touzi_circle"][$"{laps}"];
        state.MarkTaken($"rewardFlag.{laps}", chest != null && state.Int("c") >= laps);
        player.Gain(chest);
    }

    /// <summary>Returns the rewards of the chests that have been reached but not opened.</summary>
    public static IEnumerable<JsonNode?> UnclaimedChests(GameTables tables, JsonObject state) => tables["touzi_circle"]
        .Where(chest => int.Parse(chest.Key) <= state.Int("c") && state.Int("rewardFlag." + chest.Key) == 0)
        .Select(static chest => chest.Value);

    private static JsonObject StateOf(Player player) => Themes.StateOf(player, StateKey);
}
