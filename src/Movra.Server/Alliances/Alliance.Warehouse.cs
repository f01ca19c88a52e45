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

    public JsonArray Uses => (JsonArray)(Data["uses"] ??= new JsonArray());

    /// <summary>Where it isn't noted, the alliance is as old as the world.</summary>
    private long Founded => Data.Number("founded") is > 0 and var time ? time : Turn.Calendar.Founded;

    public long Stock(string resource)
    {
        var row = Turn.Tables["union_warehouse"][resource];
        var kept = Data.Tree("stock." + resource);
        var grown = (Turn.Now - (kept?.Number("time") ?? Founded)) * Speed(resource) / Calendar.Hour;
        return Math.Min(row.Number("cap"), (kept?.Number("amount") ?? row.Number("first")) + grown);
    }

    /// <summary>How much comes in an hour.</summary>
    public long Speed(string resource) =>
        Turn.Tables["union_warehouse"][resource].Number("speed") + Data.Number("yield." + resource);

    /// <summary>From now on its mines add so much of each resource in an hour.</summary>
    public void SetYield(Func<string, long> yieldOf)
    {
        foreach (var (resource, _) in Turn.Tables["union_warehouse"])
        {
            AddStock(resource, 0);
            Data.Set("yield." + resource, yieldOf(resource));
        }
    }

    public void AddStock(string resource, long amount) =>
        Data.Set("stock." + resource, new JsonObject { ["amount"] = Stock(resource) + amount, ["time"] = Turn.Now });

    public bool CanAfford(JsonNode? costs) => costs.Amounts().All(cost => Stock(cost.Id) >= cost.Amount);

    /// <summary>Takes the costs and writes down who has spent them.</summary>
    /// <param name="id">The technology or the building.</param>
    public void Spend(JsonNode? costs, int kind, string id, LordSummary by)
    {
        if (!CanAfford(costs))
            throw new Refusal("union_res_short");
        foreach (var (resource, amount) in costs.Amounts())
            AddStock(resource, -amount);
        Uses.Add(new JsonObject
        {
            ["type"] = kind, ["id"] = id, ["userName"] = by.Name, ["head"] = by.Looks.Text("head"),
            ["useTime"] = Turn.Now, ["useList"] = costs?.DeepClone(),
        });
        if (Uses.Count > UsesKept)
            Uses.RemoveAt(0);
    }
}
