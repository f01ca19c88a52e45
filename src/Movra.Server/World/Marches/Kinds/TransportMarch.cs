using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>Carts that take resources to an ally, who receives them minus a tax.</summary>
internal sealed class TransportMarch : MarchHandler
{
    private const string Market = "B19";
    private const int CastleLevelWithoutReserve = 15;

    public override MarchType Type => MarchType.Transport;

    public override MarchAlert Alert => MarchAlert.Transport;

    public override bool HasArmy => false;

    public override MarchPace GetPace(Cell target) => MarchPace.Transport;

    public override bool CanTarget(Cell target) => target.Kind == CellKind.Castle;

    public override void Prepare(March march, Cell target, JsonObject request)
    {
        var lord = march.Lord;
        var goods = Army.ReadAmounts(request["resources"]);
        var market = lord.BuildingRow(Market, lord.HighestLevel(Market));
        if (target.OwnerId == lord.Id || !lord.IsAllyOf(target.OwnerId)
            || goods.Exists(good => good.Id is not ("R" or "S" or "W" or "G")))
            throw RefusalException.Impossible();
        if (goods.Count == 0)
            throw new RefusalException("msg_transport_nothing");
        if (goods.Sum(good => good.Amount)
            > MarchRule.MaxTransportLoad(market.Int("effect_show.transport_limit"),
                (float)market.Double("effect.tax_rate")))
            throw new RefusalException("msg_code_109");
        foreach (var (id, amount) in lord.IsNpc ? [] : goods)
        {
            if (lord.FinishedLevel(Player.CastleSlot) < CastleLevelWithoutReserve
                && lord.GetOwnedAmount(id) - amount < lord.ProtectedAmount(id))
                throw new RefusalException("msg_code_1412");
            lord.ChangeGoods(id, -amount);
        }
        march.AddCargo(goods);
        march.Data["tax"] = market.Double("effect.tax_rate");
    }

    public override void OnArrived(March march, Cell target)
    {
        if (target.OwnerId != march.TargetLordId)
        {
            Reports.Notify(march, "report_gone");
            return;
        }
        var goods = march.Cargo.Amounts()
            .Select(good => (good.Id, good.Amount - (long)Math.Round(good.Amount * march.Data.Double("tax"))))
            .ToTree();
        march.Cargo.Clear();
        march.Tx.GetPlayer(target.OwnerId).Gain(goods);
        Reports.Send(march.Tx, target.OwnerId, "report_supplied", target.Place, march.Lord.Name, goods: goods);
        Reports.Notify(march, "report_delivered", goods);
    }
}
