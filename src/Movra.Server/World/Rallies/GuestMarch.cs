using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>An army that stays in an ally's castle and defends it.</summary>
internal abstract class GuestMarch : MarchKind
{
    public override bool Takes(Cell target) => target.Kind == CellKind.Castle;

    public override void Check(March march, Cell target, JsonObject order)
    {
        if (target.Owner == march.Owner || !march.Lord.IsFriendOf(target.Owner))
            throw new Refusal("msg_not_ally");
        CheckRoom(march, march.Turn.PlayerOf(target.Owner));
    }

    public override void Arrive(March march, Cell target)
    {
        var marches = march.Turn.Marches;
        if (target.Owner != march.Victim || !march.Lord.IsFriendOf(target.Owner))
        {
            Reports.Tell(march, "report_gone");
            return;
        }
        Reports.Send(march.Turn, target.Owner, "report_reinforced", target.Place, march.Lord.Name, more: [march.Army.Size]);
        if (marches.StayingAt(target.Place).Find(other => other.Owner == march.Owner && other.Type == Type) is { } earlier)
            marches.Merge(march, earlier);
        else
            marches.Stay(march);
    }

    protected abstract void CheckRoom(March march, Player host);
}
