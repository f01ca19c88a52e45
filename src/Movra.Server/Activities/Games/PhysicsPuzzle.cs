using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// The physics levels, which clients run on their own. Each level's reward is given once, to players who have won the
/// campaign battle before it.
/// </summary>
internal sealed class PhysicsPuzzle : Feature
{
    public static void Claim(Player player, string id)
    {
        if (player.Tables["jiemi_reward"][id] is not { } row
            || new Campaign(player).LevelsWon < player.Tables["barrier"].Int(row.Text("trigger") + ".sort"))
            throw RefusalException.Impossible();
        player.ServerData.MarkTaken("physics." + id, true);
        player.Gain(row["reward"]);
    }

    public override void AddLoginData(Player player, JsonObject data)
    {
        data["jiemi_game_open"] = 1;
        data["jiemi_taken"] = player.ServerData.CopyOf("physics");
    }
}
