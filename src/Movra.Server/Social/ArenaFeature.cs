using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>The arena's ladder, its log and its days.</summary>
internal sealed class ArenaFeature : Feature
{
    public override string Schema => """
        CREATE TABLE IF NOT EXISTS arena (who INTEGER PRIMARY KEY, place INTEGER NOT NULL);
        CREATE TABLE IF NOT EXISTS arena_log (
            id INTEGER PRIMARY KEY AUTOINCREMENT, attacker INTEGER NOT NULL, defender INTEGER NOT NULL, place INTEGER NOT NULL,
            entry TEXT NOT NULL, replay TEXT);
        """;

    /// <summary>At the end of a day on which somebody came, each player's place earns him its reward.</summary>
    [Due]
    public static void SettleArena(Turn turn, string _)
    {
        foreach (var id in turn.Rows.Column<long>("SELECT who FROM arena WHERE who < @0", Lords.FirstSeeded))
        {
            var arena = new Arena(turn.PlayerOf(id));
            (arena.Own["last_rank"], arena.Own["reward_fn"]) = (arena.Place, 1);
        }
    }

    public override void StartDay(Player player)
    {
        player.Own.Drop("arena.fights");
        player.Own.Drop("arena.bought");
    }

    public override void AddLoginData(Player player, JsonObject data)
    {
        if (new Arena(player) is { Place: > 0 } arena)
            data["arena_attack_num"] = arena.AttacksLeft;
    }
}
