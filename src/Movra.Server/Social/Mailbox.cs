using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// The mails of all players. Sending a mail with a reward doesn't give the player the reward; the caller has to do
/// that.
/// </summary>
internal sealed partial class Mailbox : Feature
{
    private const int MaxMailsPerKind = 100;

    public override string Schema => """
        CREATE TABLE IF NOT EXISTS letters (
            id INTEGER PRIMARY KEY AUTOINCREMENT, player INTEGER NOT NULL, kind INTEGER NOT NULL, sender INTEGER NOT NULL,
            time INTEGER NOT NULL, is_read INTEGER NOT NULL DEFAULT 0, is_collected INTEGER NOT NULL DEFAULT 0, body TEXT NOT NULL);
        CREATE INDEX IF NOT EXISTS letters_by_player ON letters (player, kind, id);
        """;

    /// <summary>Sends a mail from the game, which the client shows in the reader's language.</summary>
    /// <param name="key">The localisation key of the mail's text. The key of its title is the same with "_title" at the
    /// end.</param>
    /// <param name="reward">The reward to show. The caller gives it to the player.</param>
    /// <param name="values">The values for {0}, {1}, ... in the text.</param>
    public static long Notify(
        Transaction tx, long player, string key, JsonNode? reward = null, params object[] values) =>
        Send(tx, player, MailKind.System, new JsonObject
        {
            ["key"] = key, ["reward"] = reward?.DeepClone(),
            ["words"] = new JsonArray([.. values.Select(value => (JsonNode)$"{value}")]),
        });

    /// <summary>Sends a mail and returns its id; 0 for an NPC, because NPCs get no mails.</summary>
    /// <param name="sender">The sender's id; 0 for the game.</param>
    public static long Send(Transaction tx, long player, MailKind kind, JsonObject body, long sender = 0)
    {
        if (player >= Lords.FirstNpcId)
            return 0;
        tx.Sql.Run(
            "INSERT INTO letters (player, kind, sender, time, body) VALUES (@0, @1, @2, @3, @4)", player, (int)kind,
            sender, tx.Now,
            body);
        var id = tx.Sql.LastId;
        // Counts gatherers' reports separately, because automatic gathering sends so many that they would push out all
        // other reports.
        tx.Sql.Run(
            """
            DELETE FROM letters WHERE is_collected = 0 AND id IN (
                SELECT id FROM letters WHERE player = @0 AND kind = @1 AND (body ->> 'key' IS 'report_gathered') = @3
                ORDER BY time DESC, id DESC LIMIT -1 OFFSET @2)
            """,
            player, (int)kind, MaxMailsPerKind, body.Text("key") == "report_gathered");
        PushUnread(tx, player);
        return id;
    }
}
