using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>A march that reports who defends its target, for a fee in gold.</summary>
internal sealed class ScoutMarch : MarchHandler
{
    public override MarchType Type => MarchType.Scout;

    public override MarchAlert Alert => MarchAlert.Scout;

    public override bool HasArmy => false;

    public override MarchPace GetPace(Cell target) => MarchPace.Scout;

    public override bool CanTarget(Cell target) => target.Kind != CellKind.Empty;

    public override void Prepare(March march, Cell target, JsonObject request)
    {
        var lord = march.Lord;
        var rules = march.Tx.Tables["kelda_rule"];
        if (target.OwnerId != 0)
        {
            if (Assault.RefusalFor(lord, target) is { } errorCode)
                throw new RefusalException(errorCode);
        }
        if (target.OwnerId != 0 || target.Kind is CellKind.Wonder or CellKind.Fort or CellKind.Flag)
            lord.MakeWar();
        if (!lord.IsNpc)
            lord.ChangeGoods("G", -(target.Kind switch
            {
                CellKind.Wonder or CellKind.Fort or CellKind.Flag => rules.Long("wonder_consume"),
                CellKind.Castle or CellKind.Camp => rules.Long("consume_r")
                    * march.Tx.Lords.Find(target.OwnerId)!.Castle,
                CellKind.Resource or CellKind.Lair => rules.Long("consume_r") * target.Data.Int("lv"),
                _ => 0,
            }));
    }

    public override void OnArrived(March march, Cell target)
    {
        var owner = march.Tx.FindPlayer(target.OwnerId);
        if (owner != null)
            Reports.Send(
                march.Tx, owner.Id, "report_scouted", target.Place, march.Lord.Name, link: march.Lord.Place);
        if (owner != null && (Assault.RefusalFor(march.Lord, target) != null || owner.TimedBuff("10_antiscout") > 0))
        {
            Reports.Notify(march, "report_scout_failed");
            return;
        }
        var forces = Assault.Defenders(march.Tx, target);
        var countFactor = owner?.TimedBuff("10_falseinfo") > 0 ? 2 : 1;
        var report =
            new JsonObject { ["defenders"] = new JsonArray(
                [.. forces.Select(force => force.GetReportEntry(countFactor))]) };
        if (target.Kind == CellKind.Castle)
            (report["resources"], report["wall"]) =
                (Assault.UnprotectedResources(owner!).ToTree(), new Wall(owner!).Hp);
        Reports.Send(
            march.Tx, march.OwnerId, "report_scout", target.Place,
            owner?.Name ?? forces.FirstOrDefault()?.Name ?? "@" + new CellViews(march.Tx).NameOf(target), report,
            numbers: [countFactor * forces.Sum(force => force.Army.Size),
                countFactor * FieldBattle.MightOf(forces, [])]);
        if (march.Lord.IsNpc && owner != null)
            Raids.RaidAfterScouting(march.Lord, owner);
    }
}
