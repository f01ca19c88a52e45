using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>Everybody's mail. What a letter gives, its sender has credited already.</summary>
internal sealed partial class Mailbox : Feature
{
    private const int Kept = 100;

    public override string Schema => """
        CREATE TABLE IF NOT EXISTS letters (
            id INTEGER PRIMARY KEY AUTOINCREMENT, player INTEGER NOT NULL, kind INTEGER NOT NULL, sender INTEGER NOT NULL,
            time INTEGER NOT NULL, is_read INTEGER NOT NULL DEFAULT 0, is_collected INTEGER NOT NULL DEFAULT 0, body TEXT NOT NULL);
        CREATE INDEX IF NOT EXISTS letters_by_player ON letters (player, kind, id);
        """;

    /// <summary>A letter of the game's own, in the reader's language.</summary>
    /// <param name="key">Of its text; that of its title has "_title" after it.</param>
    /// <param name="reward">What came with it, to show.</param>
    /// <param name="words">For the text's {0}, {1}, ...</param>
    public static long Notify(Transaction tx, long player, string key, JsonNode? reward = null, params object[] words) =>
        Send(tx, player, MailKind.System, new JsonObject
        {
            ["key"] = key, ["reward"] = reward?.DeepClone(),
            ["words"] = new JsonArray([.. words.Select(word => (JsonNode)$"{word}")]),
        });

    /// <summary>Gives the letter's id; 0 when it is for a seeded lord, who reads none.</summary>
    /// <param name="sender">0 for the game.</param>
    public static long Send(Transaction tx, long player, MailKind kind, JsonObject body, long sender = 0)
    {
        if (player >= Lords.FirstNpcId)
            return 0;
        tx.Sql.Run(
            "INSERT INTO letters (player, kind, sender, time, body) VALUES (@0, @1, @2, @3, @4)", player, (int)kind,
            sender, tx.Now,
            body);
        var id = tx.Sql.LastId;
        tx.Sql.Run(
            """
            DELETE FROM letters WHERE player = @0 AND kind = @1 AND is_collected = 0 AND id NOT IN (
                SELECT id FROM letters WHERE player = @0 AND kind = @1 ORDER BY time DESC, id DESC LIMIT @2)
            """,
            player, (int)kind, Kept);
        PushUnread(tx, player);
        return id;
    }
}
