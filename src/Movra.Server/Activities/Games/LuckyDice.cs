using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// The lucky dice game. Each level in "lucky_dice" has a prize and a range that the sum of two dice has to hit. Each
/// miss widens the range by one. Players have a limited number of challenges a day.
/// </summary>
internal static class LuckyDice
{
    public const string StateKey = "dice";

    private const int Hit = 1, Passed = 2, MinSum = 2, MaxSum = 12;

    /// <summary>
    /// Starts a new day if necessary. Returns the numbers of today's challenges, of throws in the current challenge and
    /// of today's new draws of prizes.
    /// </summary>
    public static JsonObject UpdateCounters(Player player)
    {
        var state = Themes.StateOf(player, StateKey);
        // A challenge is counted when it ends. If one is still open from the day before, the count starts at -1.
        if (state.TryStartDay(player.Now))
            (state["lucky_num"], state["refresh_num"]) = (state.Int("lucky_dice_num") > 0 ? -1 : 0, 0);
        return ((string[])["lucky_num", "lucky_dice_num", "refresh_num"])
            .ToJsonObject(static key => key, key => state.Int(key));
    }

    public static JsonObject View(Player player)
    {
        var view = UpdateCounters(player);
        var state = StateOf(player);
        (view["reward"], view["grid"]) = (state.CopyOf("reward"), state.CopyOf("grid"));
        return view;
    }

    public static void ThrowDice(Player player)
    {
        var state = StateOf(player);
        var rules = player.Tables["kelda_rule"];
        var level = RequireLevel(state, hit: 0);
        var range = state.GetOrAdd("grid");
        if (state.Int("lucky_num") >= rules.Int("dice_max"))
            throw new RefusalException("dice_code_103");
        if (WasAttempted(level) || state.Int("lucky_dice_num") >= rules.Int("dice_free"))
            player.ChangeGoods("D", -rules.Long("dice_paly_cost"));
        var (first, second) = (player.Tx.Random.Next(1, 7), player.Tx.Random.Next(1, 7));
        (level["d1"], level["d2"], state["lucky_dice_num"]) = (first, second, state.Int("lucky_dice_num") + 1);
        if (first + second < range.Int("min"))
            range["min"] = Math.Max(MinSum, range.Int("min") - 1);
        else if (first + second > range.Int("max"))
            range["max"] = Math.Min(MaxSum, range.Int("max") + 1);
        else
            level["hit"] = Hit;
    }

    public static void ContinueToNextLevel(Player player)
    {
        var state = StateOf(player);
        RequireLevel(state, Hit)["hit"] = Passed;
        EnterLevel(player, state, state.Int("level") + 1);
    }

    public static void TakePrizes(Player player)
    {
        var state = StateOf(player);
        RequireLevel(state, Hit);
        foreach (var prize in PrizesWon(state))
            player.Gain(prize);
        EndChallenge(player, state);
    }

    /// <summary>
    /// Returns the prizes of all levels up to the current one if its last throw was a hit, otherwise none.
    /// </summary>
    public static IEnumerable<JsonObject> PrizesWon(JsonObject state) =>
        state.Int($"reward.{state.Int("level")}.hit") != Hit ? []
            : state["reward"].Members().Take(state.Int("level")).Select(static level =>
                new JsonObject { [level.Value.Text("item_id")] = level.Value.Long("item_num") });

    public static void GiveUp(Player player)
    {
        var state = StateOf(player);
        RequireLevel(state, hit: 0);
        EndChallenge(player, state.Int("lucky_dice_num") > 0 ? state : throw RefusalException.Impossible());
    }

    /// <summary>
    /// Draws new prizes for all levels. This is only possible before a challenge's first throw, and free once a day.
    /// </summary>
    public static void Refresh(Player player)
    {
        var state = StateOf(player);
        var rules = player.Tables["kelda_rule"];
        if (state.Int("lucky_dice_num") > 0)
            throw RefusalException.Impossible();
        if (state.Int("refresh_num") >= rules.Int("dice_refresh"))
            throw new RefusalException("msg_code_323");
        if (state.Int("refresh_num") > 0)
            player.ChangeGoods("D", -rules.Long("dice_refresh_cost"));
        state["refresh_num"] = state.Int("refresh_num") + 1;
        DrawPrizes(player, state);
    }

    private static JsonObject StateOf(Player player)
    {
        UpdateCounters(player);
        var state = Themes.StateOf(player, StateKey);
        if (!state.ContainsKey("reward"))
            DrawPrizes(player, state);
        return state;
    }

    /// <summary>Returns the current level. Refuses the request if the level's "hit" has another value.</summary>
    private static JsonObject RequireLevel(JsonObject state, int hit) =>
        state.Tree($"reward.{state.Int("level")}") is { } level && level.Int("hit") == hit
            ? level
            : throw RefusalException.Impossible();

    private static bool WasAttempted(JsonObject level) => level.Int("d1") != 0;

    private static void EndChallenge(Player player, JsonObject state)
    {
        state["lucky_num"] = state.Int("lucky_num") + 1;
        state["lucky_dice_num"] = 0;
        DrawPrizes(player, state);
    }

    private static void DrawPrizes(Player player, JsonObject state)
    {
        state["reward"] = player.Tables["lucky_dice"].ToJsonObject(static level => level.Key, level =>
        {
            var (id, count) = player.Tx.Random.Pick([.. level.Value.At("prizes").Amounts()]);
            return new JsonObject { ["item_id"] = id, ["item_num"] = count, ["hit"] = 0, ["d1"] = 0, ["d2"] = 0 };
        });
        EnterLevel(player, state, 1);
    }

    private static void EnterLevel(Player player, JsonObject state, int level) => (state["level"], state["grid"]) =
        (level, player.Tables["lucky_dice"].At($"{level}.grid")?.DeepClone() ?? throw RefusalException.Impossible());
}
