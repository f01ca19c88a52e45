using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>Counts what holds a place, for gold.</summary>
internal sealed class ScoutMarch : MarchKind
{
    public override MarchType Type => MarchType.Scout;

    public override Warning Warning => Warning.Scout;

    public override bool HasArmy => false;

    public override MarchPace PaceTo(Cell target) => MarchPace.Scout;

    public override bool Takes(Cell target) => target.Kind != CellKind.Empty;

    public override void Check(March march, Cell target, JsonObject order)
    {
        var lord = march.Lord;
        var rules = march.Turn.Tables["kelda_rule"];
        if (target.Owner != 0)
        {
            if (Assault.Obstacle(lord, target) is { } refusal)
                throw new Refusal(refusal);
        }
        if (target.Owner != 0 || target.Kind is CellKind.Wonder or CellKind.Fort or CellKind.Flag)
            lord.MakeWar();
        if (!lord.IsSeeded)
            lord.Change("G", -(target.Kind switch
            {
                CellKind.Wonder or CellKind.Fort or CellKind.Flag => rules.Number("wonder_consume"),
                CellKind.Castle or CellKind.Camp => rules.Number("consume_r")
                    * march.Turn.Lords.Find(target.Owner)!.Castle,
                CellKind.Resource or CellKind.Lair => rules.Number("consume_r") * target.Data.Int("lv"),
                _ => 0,
            }));
    }

    public override void Arrive(March march, Cell target)
    {
        var holder = march.Turn.FindPlayer(target.Owner);
        if (holder != null)
            Reports.Send(
                march.Turn, holder.Id, "report_scouted", target.Place, march.Lord.Name, lead: march.Lord.Place);
        if (holder != null && (Assault.Obstacle(march.Lord, target) != null || holder.TimedBuff("10_antiscout") > 0))
        {
            Reports.Tell(march, "report_scout_failed");
            return;
        }
        var forces = Assault.Defenders(march.Turn, target);
        var seeming = holder?.TimedBuff("10_falseinfo") > 0 ? 2 : 1;
        var report = new JsonObject { ["defenders"] = new JsonArray([.. forces.Select(force => force.View(seeming))]) };
        if (target.Kind == CellKind.Castle)
            (report["resources"], report["wall"]) = (Assault.Exposed(holder!).ToTree(), new Wall(holder!).Hp);
        Reports.Send(
            march.Turn, march.Owner, "report_scout", target.Place,
            holder?.Name ?? forces.FirstOrDefault()?.Name ?? "@" + new CellViews(march.Turn).NameOf(target), report,
            more: [seeming * forces.Sum(force => force.Army.Size), seeming * FieldBattle.MightOf(forces, [])]);
        if (march.Lord.IsSeeded && holder != null)
            Raids.FollowScout(march.Lord, holder);
    }
}
