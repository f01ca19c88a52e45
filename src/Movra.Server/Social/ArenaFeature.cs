/*
 * Wraps both arenas as one feature by building a pair of Arena objects over a player and running
 * the same steps on each. The settlement walks an arena's table instead, and hands each player
 * found there to Arena.Settle. The two counts sent at login come either as deed counts or as login
 * data, under the same names.
 */
using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>The database tables, daily settlement and login data of both arenas.</summary>
internal sealed class ArenaFeature : Feature
{
    public override string Schema => string.Concat(((string[])["arena", "ancient_arena"]).Select(static name => $"""
        CREATE TABLE IF NOT EXISTS {name} (who INTEGER PRIMARY KEY, place INTEGER NOT NULL);
        CREATE TABLE IF NOT EXISTS {name}_log (
            id INTEGER PRIMARY KEY AUTOINCREMENT, attacker INTEGER NOT NULL, defender INTEGER NOT NULL, place INTEGER NOT NULL,
            entry TEXT NOT NULL, replay TEXT);
        """));

    /// <summary>
    /// Settles an arena. This runs at the end of every day on which the arena is open, once the first player has
    /// entered it.
    /// </summary>
    [Scheduled]
    public static void SettleArena(Transaction tx, string name)
    {
        // Only two table names can reach the SQL text: any name other than "ancient_arena" settles
        // the table "arena".
        var isAncient = name == "ancient_arena";
        // NPC ids start at FirstNpcId, so this leaves NPCs in the table but doesn't settle them.
        foreach (var id in tx.Sql.Column<long>($"SELECT who FROM {(isAncient ? name : "arena")} WHERE who < @0",
            Lords.FirstNpcId))
            new Arena(tx.GetPlayer(id), isAncient).Settle();
    }

    public override void InitializePlayer(Player player, JsonObject startingState)
    {
        if (player.IsNpc || startingState.Int("castle") < 2)
            return;
        foreach (var arena in BothArenas(player))
            arena.State["has_climbed"] = 1;
    }

    public override void StartDay(Player player)
    {
        foreach (var arena in BothArenas(player))
        {
            player.ServerData.Drop(arena.Name + ".fights");
            player.ServerData.Drop(arena.Name + ".bought");
        }
    }

    /// <summary>
    /// Yields two counts for each arena in which the player has a rank, so at most four. Unlike the
    /// login data, it doesn't ask whether the arena is open.
    /// </summary>
    public override IEnumerable<(string Path, long Count)> ClientCounts(Player player, Predicate<string> isAsked) =>
        !isAsked(Deed.Login) ? [] :
            from arena in BothArenas(player)
            where arena.Rank > 0
            from count in ((string, long)[])[
                (arena.Name + "_attack_num", arena.AttacksLeft),
                (arena.Name + "_reward_fn", arena.State.Int("reward_fn"))]
            select count;

    public override void AddLoginData(Player player, JsonObject data)
    {
        foreach (var arena in BothArenas(player).Where(static arena => arena is { IsOpen: true, Rank: > 0 }))
            (data[arena.Name + "_attack_num"], data[arena.Name + "_reward_fn"]) =
                (arena.AttacksLeft, arena.State.Int("reward_fn"));
    }

    private static Arena[] BothArenas(Player player) => [new(player), new(player, IsAncient: true)];
}
