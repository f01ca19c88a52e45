using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// The latest replies to each player. A client that has lost a reply repeats its request with the same id. It then gets
/// the stored reply, and the player doesn't pay twice.
/// </summary>
internal static class ReplyCache
{
    // Must be more than the number of requests that a client sends while it waits for a reply.
    private const int MaxReplies = 50;

    public static JsonObject? Find(SqlSession sql, long player, string requestId) =>
        sql.Value<string>("SELECT reply FROM answers WHERE player = @0 AND request = @1", player,
            requestId) is { } reply
            ? JsonNode.Parse(reply)!.AsObject()
            : null;

    public static void Add(SqlSession sql, long player, string requestId, JsonObject reply)
    {
        if (requestId.Length == 0)
            return;
        sql.Run(
            "INSERT INTO answers (player, request, reply) VALUES (@0, @1, @2)", player, requestId,
            reply.ToJsonString());
        sql.Run(
            """
            DELETE FROM answers
            WHERE player = @0 AND id <= (SELECT id FROM answers WHERE player = @0 ORDER BY id DESC LIMIT 1 OFFSET @1)
            """,
            player, MaxReplies);
    }

    /// <summary>
    /// Removes all replies to a player. Called when he signs in, because request ids are only unique within one run of
    /// a client.
    /// </summary>
    public static void Clear(SqlSession sql, long player) => sql.Run("DELETE FROM answers WHERE player = @0", player);
}
