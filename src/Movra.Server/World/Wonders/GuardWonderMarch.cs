using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// A march that joins the garrison of its alliance's wonder. All armies in a garrison get this handler, however they
/// came.
/// </summary>
internal class GuardWonderMarch : MarchHandler
{
    public override MarchType Type => MarchType.Reinforce;

    public override bool CanAlliesSpeedUp => true;

    protected virtual bool TakesCommand => false;

    public override bool MergesWithOwnArmies => !TakesCommand;

    public override bool CanTarget(Cell target) => target.Kind == CellKind.Wonder;

    public override void Prepare(March march, Cell target, JsonObject request)
    {
        var wonder = Wonder.Of(march.Tx, target);
        if (RefusalFor(march, wonder) is { } errorCode)
            throw new RefusalException(errorCode);
        // Otherwise the two armies could merge on arrival and be too large together.
        if (TakesCommand && wonder.Incoming.Exists(other => other.OwnerId == march.OwnerId))
            throw new RefusalException("msg_addarmy_failed");
        if (!TakesCommand && wonder.Garrison is [var leader, ..] && leader.OwnerId != march.OwnerId
            && march.Army.Size > wonder.FreeCapacity)
            throw new RefusalException("impossible_rally_fulls");
        march.Lord.MakeWar();
    }

    public override void OnArrived(March march, Cell target)
    {
        var wonder = Wonder.Of(march.Tx, target);
        if (RefusalFor(march, wonder) == null)
            wonder.Admit(march, TakesCommand);
        else
            Reports.Send(march.Tx, march.OwnerId, "report_protected", target.Place, "@" + wonder.Row.Text("name_key"));
    }

    private static string? RefusalFor(March march, Wonder wonder) =>
        !wonder.IsOpen ? "msg_wonder_peace" : wonder.HolderId == 0 || wonder.HolderId != march.Lord.AllianceId
            ? "msg_wonder_foreign"
            : null;
}
