using System.Text.Json.Nodes;

namespace Movra.Server;

internal sealed class CampMarch : HoldingMarch
{
    public override MarchType Type => MarchType.Camp;

    public override bool Takes(Cell target) => target.Kind is CellKind.Empty or CellKind.Camp;

    public override void Check(March march, Cell target, JsonObject order)
    {
        if (!march.Turn.Cells.TerrainOf(target.Place.Kingdom).IsHabitable(target.Place.X, target.Place.Y))
            throw new Refusal("msg_no_camp_here");
        base.Check(march, target, order);
    }

    public override void EndStay(March march) => march.Turn.Cells.UseUp(march.Target);

    protected override void Hold(March march, Cell cell)
    {
        march.Turn.Cells.Put(new Cell(cell.Place, CellKind.Camp, [], march.Owner));
        march.Turn.Marches.Stay(march);
    }
}
