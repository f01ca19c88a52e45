using System.Text.Json.Nodes;

namespace Movra.Server;

// Warehouse: the alliance's resources. Each is stored as its amount at the latest change and the time of that change,
// from which the current amount is calculated.
internal sealed partial class Alliance
{
    public const string ScoreResource = "Score";
    public const int SpentOnResearch = 1, SpentOnBuilding = 2, SpentOnRepair = 3;

    private const int MaxLogEntries = 30;

    public JsonArray SpendingLog => (JsonArray)(Data["uses"] ??= new JsonArray());

    /// <summary>
    /// When the alliance was founded; if an older database doesn't contain this, when the world was founded.
    /// </summary>
    private long FoundedAt => Data.Long("founded") is > 0 and var time ? time : Tx.Calendar.FoundingTime;

    public long GetStock(string resource)
    {
        var row = Tx.Tables["union_warehouse"][resource];
        var stored = Data.Tree("stock." + resource);
        var gained = (Tx.Now - (stored?.Long("time") ?? FoundedAt)) * HourlyGain(resource) / Calendar.SecondsPerHour;
        return Math.Min(row.Long("cap"), (stored?.Long("amount") ?? row.Long("first")) + gained);
    }

    /// <summary>Returns how much of a resource the warehouse gains per hour.</summary>
    public long HourlyGain(string resource) =>
        Tx.Tables["union_warehouse"][resource].Long("speed") + Data.Long("yield." + resource);

    /// <summary>Sets how much of each resource the alliance's mines add per hour from now on.</summary>
    public void SetYield(Func<string, long> yieldOf)
    {
        foreach (var (resource, _) in Tx.Tables["union_warehouse"])
        {
            AddStock(resource, 0);
            Data.Set("yield." + resource, yieldOf(resource));
        }
    }

    public void AddStock(string resource, long amount) =>
        Data.Set("stock." + resource, new JsonObject { ["amount"] = GetStock(resource) + amount, ["time"] = Tx.Now });

    public bool CanAfford(JsonNode? costs) => costs.Amounts().All(cost => GetStock(cost.Id) >= cost.Amount);

    /// <summary>
    /// Takes the costs from the warehouse, and logs who has spent them and on what. Refuses the request if the alliance
    /// can't afford them.
    /// </summary>
    /// <param name="id">The id of the technology or building.</param>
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
        if (SpendingLog.Count > MaxLogEntries)
            SpendingLog.RemoveAt(0);
    }
}
