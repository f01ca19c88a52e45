using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// The puzzle of swapped pieces, level by level. Who has failed plays on the next day, or once he has asked for help.
/// </summary>
internal static class SwapPuzzle
{
    public const string Event = "PUZZLE";
    public const int HelpAsked = 2;

    /// <summary>Every other run has moving pictures.</summary>
    public static JsonObject View(Player player)
    {
        var state = StateOf(player);
        return new JsonObject
        {
            ["st"] = state.Int("st"), ["st_max"] = player.Tables["puzzle"].Count, ["fail"] = state.Int("fail"),
            ["last_t"] = 0,
            ["ab_mode"] = 2 - player.RequirePeriod(Event).Number % 2, ["invite_url"] = FriendAction.LinkOf(player),
        };
    }

    public static void Report(Player player, int level, bool isWon)
    {
        var state = StateOf(player);
        if (state.Int("fail") == 1 || level != state.Int("st") + 1
            || player.Tables["puzzle"][$"{level}"] is not { } row)
            throw RefusalException.Impossible();
        state[isWon ? "st" : "fail"] = isWon ? level : 1;
        if (isWon)
            player.Gain(row["reward"]);
    }

    public static void Forgive(Player player) => StateOf(player).Remove("fail");

    private static JsonObject StateOf(Player player)
    {
        var state = player.StateIn(player.RequirePeriod(Event));
        if (state.IsNewDay(player.Now))
            state.Remove("fail");
        return state;
    }
}
