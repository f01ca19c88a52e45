using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

// Reads mails for the client, counts the unread ones, and stores the conversations between two lords.
internal sealed partial class Mailbox
{
    /// <summary>The number of the tab with the starred mails of all kinds.</summary>
    public const int StarredTab = 7;

    private const int MaxThreadMessages = 50;

    private static readonly (MailKind Kind, int TipId)[] s_badges =
        [(MailKind.System, 3), (MailKind.Personal, 4), (MailKind.Battle, 5), (MailKind.Alliance, 12)];

    /// <summary>Returns the mails in a tab, the newest first.</summary>
    public static List<JsonObject> GetMails(Transaction tx, long player, int tab) =>
        Where(tx, $"player = @0 AND (kind = @1 OR @1 = {StarredTab} AND is_collected = 1) ORDER BY time DESC, id DESC",
            player, tab);

    /// <summary>Returns a player's mail; null if it has been deleted or belongs to somebody else.</summary>
    public static JsonObject? Find(Transaction tx, long player, long id) =>
        Where(tx, "player = @0 AND id = @1", player, id).FirstOrDefault();

    /// <summary>
    /// Adds a message to a lord's copy of his conversation with another lord, and returns the mail's id.
    /// </summary>
    public static long AddMessage(Transaction tx, long owner, LordSummary other, LordSummary author, string text)
    {
        var row = tx.Sql.First(
            "SELECT id, body FROM letters WHERE player = @0 AND kind = 1 AND sender = @1 AND body ->> 'thread' NOT NULL", owner, other.Id);
        var body = row is null ? new JsonObject { ["thread"] = new JsonArray() } : SqlSession.ParseJson(row[1]);
        body.Merge(other.Card());
        var messages = body["thread"]!.AsArray();
        var message = author.Card();
        (message["text"], message["date"]) = (text, tx.Now);
        messages.Add(message);
        if (messages.Count > MaxThreadMessages)
            messages.RemoveAt(0);
        var id = (long?)row?[0] ?? Send(tx, owner, MailKind.Personal, body, other.Id);
        tx.Sql.Run("UPDATE letters SET body = @1, time = @2, is_read = @3 WHERE id = @0", id, body, tx.Now,
            owner == author.Id);
        PushUnread(tx, owner);
        return id;
    }

    public static void PushUnread(Transaction tx, long player) =>
        tx.Pushes.ToPlayer(player, AckSysNoticeRedTip, new JsonObject
        {
            ["redTip"] =
                new JsonArray(
                    [.. s_badges.Select(badge =>
                        new JsonObject { ["k"] = $"{badge.TipId}",
                            ["v"] = $"{CountUnread(tx, player, badge.Kind)}" })]),
        });

    public override void OnConnected(Player player)
    {
        if (s_badges.Any(badge => CountUnread(player.Tx, player.Id, badge.Kind) > 0))
            PushUnread(player.Tx, player.Id);
    }

    private static long CountUnread(Transaction tx, long player, MailKind kind) =>
        tx.Sql.Value<long>(
            "SELECT COUNT(*) FROM letters WHERE player = @0 AND kind = @1 AND is_read = 0", player, (int)kind);

    private static List<JsonObject> Where(Transaction tx, string condition, params object?[] values) => tx.Sql
        .All($"SELECT body, id, kind, sender, time, is_read, is_collected FROM letters WHERE {condition}", values)
        .ConvertAll(row =>
        {
            var mail = SqlSession.ParseJson(row[0]);
            mail["mailId"] = $"{row[1]}";
            mail["tp"] = (long)row[2]!;
            mail["date"] = (long)row[4]!;
            (mail["is_read"], mail["is_collected"]) = ((long)row[5]!, (long)row[6]!);
            mail["sender"] = row[3] is long sender and > 0 ? Player.UidkOf(sender) : "";
            return mail;
        });
}
