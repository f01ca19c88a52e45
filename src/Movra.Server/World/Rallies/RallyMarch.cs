using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>The army of a rally's leader.</summary>
internal sealed class RallyMarch : MarchHandler
{
    public override MarchType Type => MarchType.Rally;

    public override MarchAlert Alert => MarchAlert.Attack;

    public override MarchPace GetPace(Cell target) => MarchPace.Rally;

    public override bool CanTarget(Cell target) =>
        target.Kind is CellKind.Castle or CellKind.Lair or CellKind.Wonder or CellKind.Fort or CellKind.Flag;

    public override void Prepare(March march, Cell target, JsonObject request)
    {
        var lord = march.Lord;
        if (!lord.Tables["kelda_aggregation"].Amounts().Any(wait => wait.Amount == request.Long("lastTime")))
            throw RefusalException.Impossible();
        var errorCode = !lord.HasAlliance
            ? "rally_function_1"
            : Rally.GetMaxSoldiers(lord) == 0 ? "rally_function_2" : Rally.RefusalFor(lord, target);
        if (errorCode != null)
            throw new RefusalException(errorCode);
        if (target.Kind != CellKind.Lair)
            lord.MakeWar();
        new Rally(march).Prepare(target, request.Long("lastTime"), request.Int("onTime") == 1);
    }

    public override void OnSent(March march) => new Rally(march).StartGathering();

    public override void OnTimeUp(March march) => new Rally(march).SetOut();

    public override void OnArrived(March march, Cell target) => new Rally(march).Attack(target);

    public override void OnSpedUp(March march) => PushSpeedUp(march);

    public static void PushSpeedUp(March march) =>
        Rally.Find(march.Tx, march.RallyId)?.PushToBothSides(AckMassQuick, SpeedUpView(march));

    public static JsonObject SpeedUpView(March march) =>
        new() { ["uid"] = march.Lord.Uidk, ["marchId"] = $"{march.Id}", ["endTime"] = march.End };
}
