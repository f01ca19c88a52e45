using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// Makes players by the recipes of the table "stages". Each feature adds its share; a recipe's "data" goes on top.
/// </summary>
internal static class Stages
{
    /// <summary>A new player, of the stage that the server was started with.</summary>
    public static Player Begin(Player player)
    {
        var (turn, options) = (player.Turn, player.Turn.Services.Options);
        player.MoveTo(turn.Cells.FreePlace(Player.Kingdom, turn.Dice));
        Build(player, turn.Tables["stages"].Tree(options.Stage) ?? []);
        if (options.Beginning != null)
            player.Data.Merge(options.Beginning);
        return Finish(player);
    }

    /// <summary>A seeded lord who was only a summary so far.</summary>
    public static Player Wake(Player player, LordSummary lord)
    {
        var recipe = player.Tables["stages"]["seeded"]!.DeepClone().AsObject();
        (recipe["castle"], recipe["lord_level"]) = (lord.Castle, lord.Level);
        recipe["institute"] = (int)(lord.Castle * recipe.Real("institute"));
        // Whoever is greater than his castle is so by his soldiers.
        recipe["strength"] = Math.Pow(Population.StandingOf(player.Turn, player.Id), 3);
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
        (player.Own["seen"], player.AllianceId) = (lord.Seen, lord.Alliance);
        player.Own.Set($"tally.{Player.Life}.{Deed.Kill}", lord.Kills);
        Build(player, recipe);
        player.Recount();
        // His place in the rankings doesn't move because somebody has looked at him.
        player.Own["power"] = lord.Power - player.Data.Number("lord.sword");
        return Finish(player);
    }

    private static void Build(Player player, JsonObject recipe)
    {
        foreach (var feature in Feature.All)
            feature.Stage(player, recipe);
        player.Gain(recipe["goods"]);
        player.Data.Merge(recipe.Tree("data") ?? []);
    }

    private static Player Finish(Player player)
    {
        player.Recount();
        player.CatchUp();
        player.ForgetChanges();
        return player;
    }
}
