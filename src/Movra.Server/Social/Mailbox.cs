using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// The letters of all players. A letter only shows a reward; the code that sends it has to credit the reward.
/// </summary>
internal sealed partial class Mailbox : Feature
{
    private const int MaxLettersPerKind = 100;

    public override string Schema => """
        CREATE TABLE IF NOT EXISTS letters (
            id INTEGER PRIMARY KEY AUTOINCREMENT, player INTEGER NOT NULL, kind INTEGER NOT NULL, sender INTEGER NOT NULL,
            time INTEGER NOT NULL, is_read INTEGER NOT NULL DEFAULT 0, is_collected INTEGER NOT NULL DEFAULT 0, body TEXT NOT NULL);
        CREATE INDEX IF NOT EXISTS letters_by_player ON letters (player, kind, id);
        """;

    /// <summary>Sends a letter from the game, which the client shows in the reader's language.</summary>
    /// <param name="key">The localisation key of the letter's text. The key of its title is the same with "_title" at
    /// the end.</param>
    /// <param name="reward">The reward to show, which the caller has credited.</param>
    /// <param name="words">The values for {0}, {1}, ... in the text.</param>
    public static long Notify(Transaction tx, long player, string key, JsonNode? reward = null, params object[] words) =>
        Send(tx, player, MailKind.System, new JsonObject
        {
            ["key"] = key, ["reward"] = reward?.DeepClone(),
            ["words"] = new JsonArray([.. words.Select(word => (JsonNode)$"{word}")]),
        });

    /// <summary>Sends a letter and returns its id; 0 if it is for an NPC, who gets no letters.</summary>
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
        tx.Sql.Run(
            """
            DELETE FROM letters WHERE player = @0 AND kind = @1 AND is_collected = 0 AND id NOT IN (
                SELECT id FROM letters WHERE player = @0 AND kind = @1 ORDER BY time DESC, id DESC LIMIT @2)
            """,
            player, (int)kind, MaxLettersPerKind);
        PushUnread(tx, player);
        return id;
    }
}
