/*
 * Turns rows of the table letters into JSON for their owner, and keeps the unread counts on his
 * client up to date. Each lord has his own copy of a thread, stored as one letter whose body holds
 * the lines. AddLine changes one copy and then pushes the counts, which are also sent on
 * connecting if anything is unread. InTab and Find both read through Where, which gives letters
 * their common shape.
 */
using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

// Letters as their owner reads them, his red counts, and the threads between two lords.
internal sealed partial class Letters
{
    /// <summary>The tab of the starred letters of all kinds.</summary>
    public const int Collected = 7;

    private const int LinesKept = 50;

    /// <summary>
    /// Pairs each kind with the number under which the client expects its unread count.
    /// </summary>
    private static readonly (LetterKind Kind, int Tip)[] s_tips =
        [(LetterKind.System, 3), (LetterKind.Personal, 4), (LetterKind.Battle, 5), (LetterKind.Alliance, 12)];

    /// <summary>The newest first.</summary>
    public static List<JsonObject> InTab(Turn turn, long player, int tab) =>
        Where(turn, $"player = @0 AND (kind = @1 OR @1 = {Collected} AND is_collected = 1) ORDER BY time DESC, id DESC",
            player, tab);

    /// <summary>Null for one that is gone, or somebody else's.</summary>
    public static JsonObject? Find(Turn turn, long player, long id) =>
        Where(turn, "player = @0 AND id = @1", player, id).FirstOrDefault();

    /// <summary>Adds a line to the thread that one lord keeps with another; gives its id.</summary>
    public static long AddLine(Turn turn, long owner, LordSummary other, LordSummary author, string text)
    {
        // The sender column holds the other lord, even when the owner wrote the last line, so it
        // identifies the thread. Letters without a thread are passed over.
        var row = turn.Rows.First(
            "SELECT id, body FROM letters WHERE player = @0 AND kind = 1 AND sender = @1 AND body ->> 'thread' NOT NULL", owner, other.Id);
        var body = row is null ? new JsonObject { ["thread"] = new JsonArray() } : Rows.Tree(row[1]);
        // Refreshes the other lord's name and head with each line.
        body.Merge(other.Card());
        var lines = body["thread"]!.AsArray();
        var line = author.Card();
        (line["text"], line["date"]) = (text, turn.Now);
        lines.Add(line);
        // One line is added per call, so removing one is enough: 51 become 50.
        if (lines.Count > LinesKept)
            lines.RemoveAt(0);
        var id = (long?)row?[0] ?? Send(turn, owner, LetterKind.Personal, body, other.Id);
        // Runs for new threads too, because is_read depends on the author: a lord's own line
        // leaves his copy read. The new time moves the thread to the top of its tab.
        turn.Rows.Run("UPDATE letters SET body = @1, time = @2, is_read = @3 WHERE id = @0", id, body, turn.Now,
            owner == author.Id);
        // Has to follow the update, since it counts the rows by is_read.
        PushUnread(turn, owner);
        return id;
    }

    /// <summary>
    /// Sends all the counts each time, zeros included, so that a count that has dropped to zero is
    /// cleared.
    /// </summary>
    public static void PushUnread(Turn turn, long player) =>
        turn.Pushes.ToPlayer(player, AckSysNoticeRedTip, new JsonObject
        {
            ["redTip"] =
                new JsonArray(
                    [.. s_tips.Select(tab =>
                        new JsonObject { ["k"] = $"{tab.Tip}", ["v"] = $"{Unread(turn, player, tab.Kind)}" })]),
        });

    public override void OnConnected(Player player)
    {
        if (s_tips.Any(tab => Unread(player.Turn, player.Id, tab.Kind) > 0))
            PushUnread(player.Turn, player.Id);
    }

    private static long Unread(Turn turn, long player, LetterKind kind) =>
        turn.Rows.Value<long>(
            "SELECT COUNT(*) FROM letters WHERE player = @0 AND kind = @1 AND is_read = 0", player, (int)kind);

    private static List<JsonObject> Where(Turn turn, string condition, params object?[] values) => turn.Rows
        .All($"SELECT body, id, kind, sender, time, is_read, is_collected FROM letters WHERE {condition}", values)
        .ConvertAll(row =>
        {
            var letter = Rows.Tree(row[0]);
            letter["mailId"] = $"{row[1]}";
            letter["tp"] = (long)row[2]!;
            letter["date"] = (long)row[4]!;
            (letter["is_read"], letter["is_collected"]) = ((long)row[5]!, (long)row[6]!);
            // Sender 0 becomes an empty text instead of a lord's id.
            letter["sender"] = row[3] is long sender and > 0 ? Player.UidkOf(sender) : "";
            return letter;
        });
}
