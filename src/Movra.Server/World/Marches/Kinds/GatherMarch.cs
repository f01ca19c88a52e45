using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>A march that gathers a resource until the army can carry no more or nothing is left.</summary>
internal sealed class GatherMarch : HoldingMarch
{
    private static readonly string[] s_resources = ["R", "W", "S", "I", "G", "D"];

    public override MarchType Type => MarchType.Gather;

    /// <summary>
    /// Returns the pace for gathering or, if another army has to be driven off, the pace of an attack.
    /// </summary>
    public override MarchPace GetPace(Cell target) => target.OwnerId == 0 ? MarchPace.Gather : base.GetPace(target);

    public static string ResourceOf(Cell cell) => s_resources[(cell.Data.Int("type") - 1) % s_resources.Length];

    public static long WeightOf(GameTables tables, string resource) =>
        Math.Max(1, tables["item"].Long(resource + ".item_weight"));

    /// <summary>Returns how much an army gathers per second.</summary>
    public static double GetAmountPerSecond(Player lord, Army army, Cell cell)
    {
        var isOwnLand = ResourceOf(cell) != "D" && lord.HasAlliance
            && new LandClaims(lord.Tx).AllianceAt(cell.Place) == lord.AllianceId;
        return (1 + army.Buff(lord, "10_spd_collect")
            + (isOwnLand ? lord.Tables["kelda_rule"].Double("collect_bonus") : 0))
            * HourlyRate(lord.Tables, cell) / Calendar.SecondsPerHour;
    }

    /// <summary>Returns how much of its planned amount ("aim") an army has gathered so far.</summary>
    public static long GatheredSoFar(March march) =>
        march.Data.Long("aim") * (Math.Min(march.Tx.Now, march.End) - march.Start) / (march.End - march.Start);

    public override bool CanTarget(Cell target) => target is { Kind: CellKind.Resource, AllianceId: 0 };

    public override void OnStayEnding(March march)
    {
        var tx = march.Tx;
        var cell = march.Tx.Cells.At(march.Target);
        var gathered = GatheredSoFar(march);
        var left = new CellViews(tx).AmountLeft(cell) - gathered;
        march.AddCargo([(ResourceOf(cell), gathered), .. ExtraItems(tx, cell, gathered)]);
        cell.Data.Remove("detail");
        cell.Data["num"] = left;
        if (left > 0)
            tx.Cells.PutForToday(cell with { OwnerId = 0 });
        else
            tx.Cells.ClearForAnHour(cell.Place);
    }

    public override void OnReturned(March march)
    {
        foreach (var (resource, amount) in march.Cargo.Amounts().Where(good => s_resources.Contains(good.Id)))
            march.Lord.CountDeed(Deed.Gather, amount, resource);
        if (march.Cargo.Count > 0)
            Reports.Notify(march, "report_gathered", march.Cargo);
        AutoGathering.Resume(march.Lord);
    }

    protected override void Occupy(March march, Cell cell)
    {
        var tx = march.Tx;
        var weight = WeightOf(march.Tx.Tables, ResourceOf(cell));
        var freeCapacity = Math.Max(0, march.Army.Capacity(march.Lord) - march.Cargo.Long(ResourceOf(cell)) * weight);
        var aim = Math.Min(freeCapacity / weight, new CellViews(tx).AmountLeft(cell));
        march.Data["aim"] = aim;
        tx.Marches.Stay(march, Math.Max(1, (long)Math.Ceiling(aim / GetAmountPerSecond(march.Lord, march.Army, cell))));
        cell.Data["detail"] = new JsonObject { ["startTime"] = $"{march.Start}", ["endTime"] = $"{march.End}",
            ["weight"] = $"{freeCapacity}" };
        tx.Cells.Put(cell with { OwnerId = march.OwnerId });
    }

    protected override void OnWeakened(March march)
    {
        if (march.End <= march.Tx.Now)
            return;
        OnStayEnding(march);
        Occupy(march, march.Tx.Cells.At(march.Target));
    }

    private static int LevelOf(Cell cell) => Math.Max(1, cell.Data.Int("lv"));

    private static double HourlyRate(GameTables tables, Cell cell) =>
        tables["gathering"].Double($"{ResourceOf(cell)}.{LevelOf(cell)}");

    /// <summary>
    /// Returns extra items that gatherers find. Their number is rounded up or down at random, so that short stays have
    /// a fair chance too.
    /// </summary>
    private static IEnumerable<(string Id, long Amount)> ExtraItems(Transaction tx, Cell cell, long gathered)
    {
        var row = tx.Tables["gathering_finds"][$"{LevelOf(cell)}"];
        var count = (int)(gathered / HourlyRate(tx.Tables, cell) * row.Double("hourly") + tx.Random.NextDouble());
        for (var i = 0; i < count; i++)
            yield return (tx.Random.Pick(row.At("weights").Amounts(), find => find.Amount).Id, 1);
    }
}
