using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// Creates the starting state of players and NPCs from a row of the table "stages". Each feature adds its part. Then
/// the row's "data" overrides values.
/// </summary>
internal static class PlayerInitializer
{
    /// <summary>Sets up a new player with the starting state that the server's options name.</summary>
    public static Player InitializeNew(Player player)
    {
        var (tx, options) = (player.Tx, player.Tx.Services.Options);
        player.MoveTo(tx.Cells.RandomFreePlace(Player.StartKingdom, tx.Random));
        ApplyStartingState(player, tx.Tables["stages"].Tree(options.Stage) ?? []);
        if (options.InitialData != null)
            player.Data.Merge(options.InitialData);
        return Finish(player);
    }

    /// <summary>Sets up an NPC from his summary when he is loaded for the first time.</summary>
    public static Player InitializeNpc(Player player, LordSummary lord)
    {
        var startingState = player.Tables["stages"]["seeded"]!.DeepClone().AsObject();
        (startingState["castle"], startingState["lord_level"]) = (lord.Castle, lord.Level);
        startingState["institute"] = (int)(lord.Castle * startingState.Double("institute"));
        // Scales the number of soldiers. NPCs who are stronger than others with the same castle level get more.
        startingState["strength"] = Math.Pow(Population.StrengthOf(player.Tx, player.Id), 3);
        player.Data.Merge(new JsonObject
        {
            ["name"] = lord.Name, ["k"] = lord.Place.Kingdom, ["x"] = lord.Place.X, ["y"] = lord.Place.Y,
            ["user_info"] = new JsonObject { ["vip_lv"] = lord.Looks.Int("vip_lv") },
            ["lord"] = new JsonObject
            {
                ["name"] = lord.Name, ["k"] = lord.Place.Kingdom, ["x"] = lord.Place.X, ["y"] = lord.Place.Y,
                ["head"] = lord.Looks.Text("head"), ["sex"] = lord.Looks.Int("sex"),
            },
        });
        (player.ServerData["seen"], player.AllianceId) = (lord.Seen, lord.AllianceId);
        player.ServerData.Set($"tally.{Player.AllTime}.{Deed.Kill}", lord.Kills);
        ApplyStartingState(player, startingState);
        player.Recalculate();
        // Makes up the difference to the power in the summary, so that loading an NPC doesn't change his rank.
        player.ServerData["power"] = lord.Power - player.Data.Long("lord.sword");
        return Finish(player);
    }

    private static void ApplyStartingState(Player player, JsonObject startingState)
    {
        foreach (var feature in Feature.All)
            feature.InitializePlayer(player, startingState);
        player.Gain(startingState["goods"]);
        player.Data.Merge(startingState.Tree("data") ?? []);
    }

    private static Player Finish(Player player)
    {
        player.Recalculate();
        player.CatchUp();
        player.ForgetChanges();
        return player;
    }
}
