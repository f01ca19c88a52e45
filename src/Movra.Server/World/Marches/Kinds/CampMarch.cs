using System.Text.Json.Nodes;

namespace Movra.Server;

internal sealed class CampMarch : HoldingMarch
{
    public override MarchType Type => MarchType.Camp;

    public override bool CanTarget(Cell target) => target.Kind is CellKind.Empty or CellKind.Camp;

    public override void Prepare(March march, Cell target, JsonObject request)
    {
        if (!march.Tx.Cells.TerrainOf(target.Place.Kingdom).IsHabitable(target.Place.X, target.Place.Y))
            throw new RefusalException("msg_no_camp_here");
        base.Prepare(march, target, request);
    }

    public override void OnStayEnding(March march) => march.Tx.Cells.ClearForAnHour(march.Target);

    protected override void Occupy(March march, Cell cell)
    {
        march.Tx.Cells.Put(new Cell(cell.Place, CellKind.Camp, [], march.OwnerId));
        march.Tx.Marches.Stay(march);
    }
}
