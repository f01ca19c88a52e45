using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>Stores a player's progress in the tutorial: the id of a record in the table "guide_3d".</summary>
internal sealed class Tutorial : Feature
{
    private const string ProgressPath = "client_data.task";

    /// <summary>The castle's level at the end of the tutorial.</summary>
    private const int FinalCastleLevel = 2;

    /// <summary>Stores the id of the record that a client has reached, unless the stored one comes later.</summary>
    public static void StoreProgress(Player player, string recordId)
    {
        if (Records(player).Contains(recordId) && NumberOf(recordId) > NumberOf(player.Data.Text(ProgressPath)))
            player.Data.Set(ProgressPath, recordId);
    }

    public override void InitializePlayer(Player player, JsonObject startingState)
    {
        if (!player.IsNpc)
            player.Data.Set(ProgressPath, "RecordId_0");
    }

    /// <summary>
    /// Marks the tutorial as finished for players whose castle has outgrown it, and for those who have reached its last
    /// castle level without any stored progress.
    /// </summary>
    public override void AddLoginData(Player player, JsonObject data)
    {
        var castle = player.FinishedLevel(Player.CastleSlot);
        if (castle > FinalCastleLevel || castle == FinalCastleLevel && player.Data.Text(ProgressPath) == "")
            data.Set(ProgressPath, Records(player).MaxBy(NumberOf));
    }

    private static IEnumerable<string> Records(Player player) =>
        player.Tables["guide_3d"].Select(step => step.Value.Text("recordId"));

    private static int NumberOf(string recordId) => int.TryParse(recordId.Split('_')[^1], out var number) ? number : 0;
}
