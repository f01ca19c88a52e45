using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// Sets up players according to the table "stages". Each feature adds its part, then the stage's "data" overrides
/// values.
/// </summary>
internal static class PlayerInitializer
{
    /// <summary>Sets up a new player at the stage that is set in the server's options.</summary>
    public static Player InitializeNew(Player player)
    {
        var (tx, options) = (player.Tx, player.Tx.Services.Options);
        player.MoveTo(tx.Cells.RandomFreePlace(Player.StartKingdom, tx.Random));
        ApplyStage(player, tx.Tables["stages"].Tree(options.Stage) ?? []);
        if (options.InitialData != null)
            player.Data.Merge(options.InitialData);
        return Finish(player);
    }

    /// <summary>Sets up an NPC from his summary when he is loaded for the first time.</summary>
    public static Player InitializeNpc(Player player, LordSummary lord)
    {
        var stage = player.Tables["stages"]["seeded"]!.DeepClone().AsObject();
        (stage["castle"], stage["lord_level"]) = (lord.Castle, lord.Level);
        stage["institute"] = (int)(lord.Castle * stage.Double("institute"));
        // Gives stronger NPCs more soldiers than is usual for their castle, and weaker ones fewer.
        stage["strength"] = Math.Pow(Population.StrengthOf(player.Tx, player.Id), 3);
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
        (player.ServerData["seen"], player.AllianceId) = (lord.Seen, lord.Alliance);
        player.ServerData.Set($"tally.{Player.AllTime}.{Deed.Kill}", lord.Kills);
        ApplyStage(player, stage);
        player.Recalculate();
        // Keeps the power of the summary, so that loading an NPC doesn't change his place in the rankings.
        player.ServerData["power"] = lord.Power - player.Data.Long("lord.sword");
        return Finish(player);
    }

    private static void ApplyStage(Player player, JsonObject stage)
    {
        foreach (var feature in Feature.All)
            feature.InitializePlayer(player, stage);
        player.Gain(stage["goods"]);
        player.Data.Merge(stage.Tree("data") ?? []);
    }

    private static Player Finish(Player player)
    {
        player.Recalculate();
        player.CatchUp();
        player.ForgetChanges();
        return player;
    }
}
