using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// The puzzle of swapped pieces, played level by level. After a failure, the player can go on the next day or after
/// asking friends for help.
/// </summary>
internal static class SwapPuzzle
{
    public const string Event = "PUZZLE";
    public const int HelpAsked = 2;

    /// <summary>How long after the event's end players can finish a level that they have already begun.</summary>
    private const long ExtraSeconds = 300;

    /// <summary>Returns the player's progress. Every other period uses moving pictures ("ab_mode").</summary>
    public static JsonObject View(Player player)
    {
        var state = StateOf(player);
        return new JsonObject
        {
            ["st"] = state.Int("st"), ["st_max"] = player.Tables["puzzle"].Count, ["fail"] = state.Int("fail"),
            ["last_t"] = 0,
            ["ab_mode"] = 2 - player.RequirePeriod(Event).Number % 2, ["invite_url"] =
            FriendAction.InviteLinkOf(player),
        };
    }

    public static void RecordResult(Player player, int level, bool isWon)
    {
        var state = StateOf(player);
        if (state.Int("fail") == 1 || level != state.Int("st") + 1
            || player.Tables["puzzle"][$"{level}"] is not { } row)
            throw RefusalException.Impossible();
        state[isWon ? "st" : "fail"] = isWon ? level : 1;
        if (isWon)
            player.Gain(row["reward"]);
    }

    public static void AllowRetry(Player player) => StateOf(player).Remove("fail");

    private static JsonObject StateOf(Player player)
    {
        if (player.Tx.Calendar.Latest(Event) is not { } period || player.Now >= period.End + ExtraSeconds)
            throw new RefusalException("msg_event_end");
        var state = player.StateIn(period);
        if (state.TryStartDay(player.Now))
            state.Remove("fail");
        return state;
    }
}
