using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>Stores how far the tutorial has led a player, as a record of the table "guide_3d".</summary>
internal sealed class Tutorial : Feature
{
    private const string ProgressPath = "client_data.task";

    /// <summary>The castle's level at the end of the tutorial.</summary>
    private const int FinalCastleLevel = 2;

    /// <summary>Stores the record that a request reports, unless the stored one is further on.</summary>
    public static void StoreProgress(Player player, string record)
    {
        if (Records(player).Contains(record) && NumberOf(record) > NumberOf(player.Data.Text(ProgressPath)))
            player.Data.Set(ProgressPath, record);
    }

    public override void InitializePlayer(Player player, JsonObject stage)
    {
        if (!player.IsNpc)
            player.Data.Set(ProgressPath, "RecordId_0");
    }

    /// <summary>
    /// Marks the tutorial as finished for players who have come further on their own, or who began before there was
    /// one.
    /// </summary>
    public override void AddLoginData(Player player, JsonObject data)
    {
        var castle = player.FinishedLevel(Player.CastleSlot);
        if (castle > FinalCastleLevel || castle == FinalCastleLevel && player.Data.Text(ProgressPath) == "")
            data.Set(ProgressPath, Records(player).MaxBy(NumberOf));
    }

    private static IEnumerable<string> Records(Player player) =>
        player.Tables["guide_3d"].Select(step => step.Value.Text("recordId"));

    private static int NumberOf(string record) => int.TryParse(record.Split('_')[^1], out var number) ? number : 0;
}
