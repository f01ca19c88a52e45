using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// The alliance's resources. Each is an amount at a moment, and grows from there by its row of "union_warehouse".
/// </summary>
internal sealed partial class Alliance
{
    public const string Score = "Score";
    public const int SpentOnStudy = 1, SpentOnBuilding = 2, SpentOnRepair = 3;

    private const int UsesKept = 30;

    public JsonArray SpendingLog => (JsonArray)(Data["uses"] ??= new JsonArray());

    /// <summary>Where it isn't noted, the alliance is as old as the world.</summary>
    private long Founded => Data.Long("founded") is > 0 and var time ? time : Tx.Calendar.Founded;

    public long Stock(string resource)
    {
        var row = Tx.Tables["union_warehouse"][resource];
        var kept = Data.Tree("stock." + resource);
        var grown = (Tx.Now - (kept?.Long("time") ?? Founded)) * Speed(resource) / Calendar.Hour;
        return Math.Min(row.Long("cap"), (kept?.Long("amount") ?? row.Long("first")) + grown);
    }

    /// <summary>How much comes in an hour.</summary>
    public long Speed(string resource) =>
        Tx.Tables["union_warehouse"][resource].Long("speed") + Data.Long("yield." + resource);

    /// <summary>From now on its mines add so much of each resource in an hour.</summary>
    public void SetYield(Func<string, long> yieldOf)
    {
        foreach (var (resource, _) in Tx.Tables["union_warehouse"])
        {
            AddStock(resource, 0);
            Data.Set("yield." + resource, yieldOf(resource));
        }
    }

    public void AddStock(string resource, long amount) =>
        Data.Set("stock." + resource, new JsonObject { ["amount"] = Stock(resource) + amount, ["time"] = Tx.Now });

    public bool CanAfford(JsonNode? costs) => costs.Amounts().All(cost => Stock(cost.Id) >= cost.Amount);

    /// <summary>Takes the costs and writes down who has spent them.</summary>
    /// <param name="id">The technology or the building.</param>
    public void Spend(JsonNode? costs, int kind, string id, LordSummary by)
    {
        if (!CanAfford(costs))
            throw new RefusalException("union_res_short");
        foreach (var (resource, amount) in costs.Amounts())
            AddStock(resource, -amount);
        SpendingLog.Add(new JsonObject
        {
            ["type"] = kind, ["id"] = id, ["userName"] = by.Name, ["head"] = by.Looks.Text("head"),
            ["useTime"] = Tx.Now, ["useList"] = costs?.DeepClone(),
        });
        if (SpendingLog.Count > UsesKept)
            SpendingLog.RemoveAt(0);
    }
}
