using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// An army for the garrison of its alliance's wonder. All that stand in one are of this kind, however they came.
/// </summary>
internal class GuardWonderMarch : MarchKind
{
    public override MarchType Type => MarchType.Reinforce;

    public override bool IsShared => true;

    protected virtual bool Leads => false;

    public override bool JoinsOwn => true;

    public override bool Takes(Cell target) => target.Kind == CellKind.Wonder;

    public override void Check(March march, Cell target, JsonObject order)
    {
        var wonder = Wonder.Of(march.Turn, target);
        if (Obstacle(march, wonder) is { } refusal)
            throw new Refusal(refusal);
        if (!Leads && wonder.Garrison is [var leader, ..] && leader.Owner != march.Owner
            && march.Army.Size > wonder.Room)
            throw new Refusal("impossible_rally_fulls");
        march.Lord.MakeWar();
    }

    public override void Arrive(March march, Cell target)
    {
        if (Wonder.Of(march.Turn, target) is var wonder && Obstacle(march, wonder) == null)
            wonder.Admit(march, Leads);
        else
            Reports.Tell(march, "report_taken");
    }

    private static string? Obstacle(March march, Wonder wonder) =>
        !wonder.IsOpen ? "msg_wonder_peace" : wonder.Holder == 0 || wonder.Holder != march.Lord.AllianceId
            ? "msg_wonder_foreign"
            : null;
}
