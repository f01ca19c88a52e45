using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>Keeps how far the guide has led a player, as a record of the table "guide_3d".</summary>
internal sealed class Tutorial : Feature
{
    private const string Path = "client_data.task";

    /// <summary>The guide raises the castle to this level.</summary>
    private const int GuidedCastle = 2;

    /// <summary>Takes the record that came with a request. Records only grow.</summary>
    public static void Report(Player player, string record)
    {
        if (Records(player).Contains(record) && NumberOf(record) > NumberOf(player.Data.Text(Path)))
            player.Data.Set(Path, record);
    }

    public override void InitializePlayer(Player player, JsonObject stage)
    {
        if (!player.IsNpc)
            player.Data.Set(Path, "RecordId_0");
    }

    /// <summary>Who has come further by himself, or began before there was a guide, isn't led.</summary>
    public override void AddLoginData(Player player, JsonObject data)
    {
        var castle = player.FinishedLevel(Player.CastleSlot);
        if (castle > GuidedCastle || castle == GuidedCastle && player.Data.Text(Path) == "")
            data.Set(Path, Records(player).MaxBy(NumberOf));
    }

    private static IEnumerable<string> Records(Player player) =>
        player.Tables["guide_3d"].Select(step => step.Value.Text("recordId"));

    private static int NumberOf(string record) => int.TryParse(record.Split('_')[^1], out var number) ? number : 0;
}
