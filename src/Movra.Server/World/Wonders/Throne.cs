using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>
/// The kings of the kingdoms. The lord who leads the garrison when the great wonder is won becomes king.
/// </summary>
internal static class Throne
{
    public const int KingsTitle = 1;

    private const int MaxKings = 50;

    /// <summary>Returns the king's id; 0 for none.</summary>
    public static long KingOf(Transaction tx, int kingdom) => tx.WorldData("thrones").Long($"{kingdom}.reign.king");

    /// <summary>
    /// Returns the data of the current reign, which is deleted when the next reign begins. "bound" is the reign's
    /// number.
    /// </summary>
    public static JsonObject GetReign(Transaction tx, int kingdom) =>
        tx.WorldData("thrones").GetOrAdd($"{kingdom}.reign");

    public static JsonArray Kings(Transaction tx, int kingdom) =>
        tx.WorldData("thrones").At($"{kingdom}.kings")?.AsArray() ?? [];

    public static void Crown(Player king)
    {
        var tx = king.Tx;
        var formerKingId = KingOf(king.Tx, king.Place.Kingdom);
        BeginReign(tx, LordSummary.Of(king));
        if (formerKingId != king.Id && tx.FindPlayer(formerKingId) is { } deposed)
            SetTitle(deposed, 0);
        foreach (var feature in Feature.All)
            feature.OnCrowned(king, formerKingId);
        SetTitle(king, KingsTitle);
    }

    /// <summary>Records a new reign without loading the king's player data.</summary>
    public static void BeginReign(Transaction tx, LordSummary king)
    {
        var kingdom = king.Place.Kingdom;
        var date = DateTimeOffset.FromUnixTimeSeconds(tx.Now);
        var throne = tx.WorldData("thrones").GetOrAdd($"{kingdom}");
        var reignNumber = GetReign(tx, kingdom).Int("bound") + 1;
        throne["reign"] = new JsonObject { ["king"] = king.Id, ["bound"] = reignNumber };
        var kings = (throne["kings"] ??= new JsonArray()).AsArray();
        kings.Add(new JsonObject
        {
            ["bound"] = reignNumber, ["name"] = king.Name, ["head"] = king.Looks.Text("head"),
            ["keys"] = new JsonArray(Alliance.Find(tx, king.AllianceId)?.Name ?? "", $"{date:yyyy-MM-dd}"),
        });
        if (kings.Count > MaxKings)
            kings.RemoveAt(0);
    }

    /// <summary>
    /// Called when a lord moves to another kingdom: he loses his title. A king leaves his throne empty, and the titles
    /// that he has given end.
    /// </summary>
    public static void RemoveTitles(Player lord, int kingdom)
    {
        if (KingOf(lord.Tx, kingdom) == lord.Id)
        {
            GetReign(lord.Tx, kingdom)["king"] = 0;
            Court.RevokeTitles(lord.Tx, kingdom);
        }
        if (lord.Data.Int("lord.titleId") != 0)
            SetTitle(lord, 0);
    }

    public static void SetTitle(Player lord, int title)
    {
        lord.Data.Set("lord.titleId", title);
        lord.Recalculate();
        lord.Tx.Cells.MarkChanged(lord.Place);
        lord.Tx.Pushes.ToPlayer(lord.Id, AckKingdomTitleId, new JsonObject { ["KindomTitleId"] = title });
    }
}
