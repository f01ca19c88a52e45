/*
 * Stores each chat line as JSON in a room named after the sender's kingdom, alliance or language,
 * then pushes it to the clients of that group. Post checks the room and the sender's recent lines
 * before it writes anything, and trims the room afterwards. On connecting, a player gets the
 * stored lines of his current rooms in the same message format. RoomOf decides the rooms for both
 * directions, so posting and reading have to keep using it.
 */
using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>
/// The chat. A channel has a room for each kingdom, alliance or language, and each room stores its latest lines.
/// </summary>
internal sealed class Chat : Feature
{
    public const int World = 1, Union = 2, Language = 3;

    private const int MaxStoredLines = 50, FloodLines = 20, FloodSeconds = 10;

    public override string Schema => """
        CREATE TABLE IF NOT EXISTS chat (
            id INTEGER PRIMARY KEY AUTOINCREMENT, room TEXT NOT NULL, sender INTEGER NOT NULL, time INTEGER NOT NULL, body TEXT NOT NULL);
        CREATE INDEX IF NOT EXISTS chat_by_room ON chat (room, id);
        CREATE TABLE IF NOT EXISTS tipoffs (player INTEGER NOT NULL, time INTEGER NOT NULL, body TEXT NOT NULL);
        """;

    /// <summary>
    /// Sends a line to everybody in the room, including its sender. Ignores lines of senders who flood the chat.
    /// </summary>
    public static void Post(Player sender, int channel, string content, string card)
    {
        var tx = sender.Tx;
        // Counts before the new line is stored: with 20 lines in the last 10 seconds, the next one
        // is dropped without an error.
        var recentCount = tx.Sql.Value<long>(
            "SELECT COUNT(*) FROM chat WHERE sender = @0 AND time > @1", sender.Id, tx.Now - FloodSeconds);
        if (RoomOf(sender, channel) is not { } room || recentCount >= FloodLines)
            return;
        var line = CreateLine(sender, channel, content, card);
        tx.Sql.Run(
            "INSERT INTO chat (room, sender, time, body) VALUES (@0, @1, @2, @3)", room, sender.Id, tx.Now, line);
        // The subquery finds the 51st newest line of the room, and that line and all older ones
        // go. With 50 lines or fewer it gives NULL, and a comparison with NULL deletes nothing.
        tx.Sql.Run(
            "DELETE FROM chat WHERE room = @0 AND id <= (SELECT id FROM chat WHERE room = @0 ORDER BY id DESC LIMIT 1 OFFSET @1)", room,
            MaxStoredLines);
        var body = new JsonObject { ["chatData"] = new JsonArray(line) };
        switch (channel)
        {
            case World:
                tx.Pushes.ToKingdom(sender.Place.Kingdom, AckChat, body);
                break;
            case Union:
                tx.Pushes.ToAlliance(sender.AllianceId, AckChat, body);
                sender.CountDeed(Deed.AllianceChat);
                break;
            // Only the language channel gets here, because RoomOf returns null for unknown
            // channels and Post has already returned.
            default:
                tx.Pushes.ToLanguage(LanguageOf(sender), AckChat, body);
                break;
        }
    }

    /// <summary>Returns the lines stored in a player's rooms, the oldest first.</summary>
    public static IEnumerable<JsonObject> GetStoredMessages(Player player) => player.Tx.Sql
        .Column<string>(
            "SELECT body FROM chat WHERE room IN (@0, @1, @2) ORDER BY id",
            RoomOf(player, World), RoomOf(player, Union), RoomOf(player, Language))
        .Select(SqlSession.ParseJson);

    public override void OnConnected(Player player) => SendStoredMessages(player);

    public override void Summarize(Player player, JsonObject looks) => looks["chat_l"] = LanguageOf(player);

    /// <summary>Sends a client all lines stored in its rooms. The client ignores lines that it already has.</summary>
    public static void SendStoredMessages(Player player)
    {
        if (new JsonArray([.. GetStoredMessages(player)]) is { Count: > 0 } lines)
            player.Tx.Pushes.ToPlayer(player.Id, AckChat, new JsonObject { ["chatData"] = lines });
    }

    /// <summary>
    /// Null means that the player has no such room, as with the alliance channel outside an
    /// alliance. Post then drops the line, and the query for stored lines matches nothing for it,
    /// because IN never finds a NULL. The kingdom is the one where the player is now, not his home.
    /// </summary>
    private static string? RoomOf(Player player, int channel) => channel switch
    {
        World => $"kingdom {player.Place.Kingdom}",
        Union when player.AllianceId != 0 => $"alliance {player.AllianceId}",
        Language => $"language {LanguageOf(player)}",
        _ => null,
    };

    /// <summary>
    /// A language chosen for the chat wins over the general one; an empty choice counts as none. A
    /// new choice therefore also changes the room that the player reads and writes.
    /// </summary>
    private static string LanguageOf(Player player) =>
        player.Data.Text("chat_l") is { Length: > 0 } chosen ? chosen : player.ServerData.Text("lang");

    private static JsonObject CreateLine(Player sender, int channel, string content, string card)
    {
        // The line keeps the sender's name, looks and alliance as they are now, so stored lines
        // don't follow later changes. Time goes out as text in milliseconds: 1000 seconds become
        // "1000000".
        var data = sender.Data;
        var line = new JsonObject
        {
            ["channel"] = channel, ["content"] = content, ["json"] = card, ["msgId"] = Guid.NewGuid().ToString("N"),
            ["time"] = $"{sender.Tx.Now * 1000}",
            ["uid"] = sender.Uidk, ["k"] = data.Text("k"), ["name"] = sender.Name,
            ["nickname"] = data.Text("lord.nickName"), ["head"] = data.Text("lord.head"),
            ["pHead"] = data.Int("lord.p_head"), ["countryCode"] = data.Text("lord.country_code"),
            ["vipLv"] = data.Int("user_info.vip_lv"), ["perKid"] = sender.Home.Kingdom,
            ["title"] = data.Int("lord.titleId") is > 0 and var title ? $"{title}" : "",
        };
        // Outside an alliance these fields are left out altogether rather than sent empty.
        if (sender.Alliance is { } alliance)
        {
            (line["gid"], line["gSN"], line["gFN"], line["grade"]) =
                ($"{alliance.Id}", alliance.Tag, alliance.Name, $"{(int)sender.AllianceRank}");
            line["unionTitle"] = alliance.TitleOf(sender.Id);
        }
        return line;
    }
}
