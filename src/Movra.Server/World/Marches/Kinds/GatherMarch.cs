using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>Gathers at a resource until the army is laden or nothing is left.</summary>
internal sealed class GatherMarch : HoldingMarch
{
    private static readonly string[] s_resources = ["R", "W", "S", "I", "G", "D"];

    public override MarchType Type => MarchType.Gather;

    /// <summary>One that has to drive somebody off marches as an attack does.</summary>
    public override MarchPace PaceTo(Cell target) => target.Owner == 0 ? MarchPace.Gather : base.PaceTo(target);

    public static string ResourceOf(Cell cell) => s_resources[(cell.Data.Int("type") - 1) % s_resources.Length];

    public static long WeightOf(GameTables tables, string resource) =>
        Math.Max(1, tables["item"].Number(resource + ".item_weight"));

    /// <summary>How much an army gathers in a second.</summary>
    public static double Rate(Player lord, Army army, Cell cell)
    {
        var isOwnLand = ResourceOf(cell) != "D" && lord.HasAlliance
            && new Claims(lord.Turn).AllianceAt(cell.Place) == lord.AllianceId;
        return (1 + army.Buff(lord, "10_spd_collect")
            + (isOwnLand ? lord.Tables["kelda_rule"].Real("collect_bonus") : 0))
            * Hourly(lord.Tables, cell) / Calendar.Hour;
    }

    /// <summary>The share of its "aim" that an army has loaded by now.</summary>
    public static long Gathered(March march) =>
        march.Data.Number("aim") * (Math.Min(march.Turn.Now, march.End) - march.Start) / (march.End - march.Start);

    public override bool Takes(Cell target) => target is { Kind: CellKind.Resource, Alliance: 0 };

    public override void EndStay(March march)
    {
        var turn = march.Turn;
        var cell = march.Turn.Cells.At(march.Target);
        var gathered = Gathered(march);
        var left = new CellViews(turn).Amount(cell) - gathered;
        march.Carry([(ResourceOf(cell), gathered), .. Finds(turn, cell, gathered)]);
        cell.Data.Remove("detail");
        cell.Data["num"] = left;
        if (left > 0)
            turn.Cells.PutForToday(cell with { Owner = 0 });
        else
            turn.Cells.UseUp(cell.Place);
    }

    public override void Return(March march)
    {
        foreach (var (resource, amount) in march.Load.Amounts().Where(good => s_resources.Contains(good.Id)))
            march.Lord.Did(Deed.Gather, amount, resource);
        if (march.Load.Count > 0)
            Reports.Tell(march, "report_gathered", march.Load);
        AutoGathering.Resume(march.Lord);
    }

    protected override void Hold(March march, Cell cell)
    {
        var turn = march.Turn;
        var weight = WeightOf(march.Turn.Tables, ResourceOf(cell));
        var room = Math.Max(0, march.Army.Capacity(march.Lord) - march.Load.Number(ResourceOf(cell)) * weight);
        var aim = Math.Min(room / weight, new CellViews(turn).Amount(cell));
        march.Data["aim"] = aim;
        turn.Marches.Stay(march, Math.Max(1, (long)Math.Ceiling(aim / Rate(march.Lord, march.Army, cell))));
        cell.Data["detail"] = new JsonObject { ["startTime"] = $"{march.Start}", ["endTime"] = $"{march.End}",
            ["weight"] = $"{room}" };
        turn.Cells.Put(cell with { Owner = march.Owner });
    }

    protected override void Weakened(March march)
    {
        if (march.End <= march.Turn.Now)
            return;
        EndStay(march);
        Hold(march, march.Turn.Cells.At(march.Target));
    }

    private static int LevelOf(Cell cell) => Math.Max(1, cell.Data.Int("lv"));

    private static double Hourly(GameTables tables, Cell cell) =>
        tables["gathering"].Real($"{ResourceOf(cell)}.{LevelOf(cell)}");

    /// <summary>
    /// What gatherers dig up besides. The dice round the count, so that short stays are neither better nor worse.
    /// </summary>
    private static IEnumerable<(string Id, long Amount)> Finds(Turn turn, Cell cell, long gathered)
    {
        var row = turn.Tables["gathering_finds"][$"{LevelOf(cell)}"];
        var count = (int)(gathered / Hourly(turn.Tables, cell) * row.Real("hourly") + turn.Dice.NextDouble());
        for (var i = 0; i < count; i++)
            yield return (turn.Dice.Pick(row.At("weights").Amounts(), find => find.Amount).Id, 1);
    }
}
