using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>Carts take resources to an ally, who gets them less the tax.</summary>
internal sealed class TransportMarch : MarchKind
{
    private const string Market = "B19";
    private const int CastleWithoutReserve = 15;

    public override MarchType Type => MarchType.Transport;

    public override Warning Warning => Warning.Transport;

    public override bool HasArmy => false;

    public override MarchPace PaceTo(Cell target) => MarchPace.Transport;

    public override bool Takes(Cell target) => target.Kind == CellKind.Castle;

    public override void Check(March march, Cell target, JsonObject order)
    {
        var lord = march.Lord;
        var goods = Army.Counts(order["resources"]);
        var market = lord.Level(Market, lord.BestLevel(Market));
        if (target.Owner == lord.Id || !lord.IsFriendOf(target.Owner)
            || goods.Exists(good => good.Id is not ("R" or "S" or "W" or "G")))
            throw Refusal.Impossible();
        if (goods.Count == 0)
            throw new Refusal("msg_transport_nothing");
        if (goods.Sum(good => good.Amount)
            > MarchRule.Cartload(market.Int("effect_show.transport_limit"), (float)market.Real("effect.tax_rate")))
            throw new Refusal("msg_code_109");
        foreach (var (id, amount) in lord.IsSeeded ? [] : goods)
        {
            if (lord.FinishedLevel(Player.Castle) < CastleWithoutReserve
                && lord.Owned(id) - amount < lord.Sheltered(id))
                throw new Refusal("msg_code_1412");
            lord.Change(id, -amount);
        }
        march.Carry(goods);
        march.Data["tax"] = market.Real("effect.tax_rate");
    }

    public override void Arrive(March march, Cell target)
    {
        if (target.Owner != march.Victim)
        {
            Reports.Tell(march, "report_gone");
            return;
        }
        var goods = march.Load.Amounts()
            .Select(good => (good.Id, good.Amount - (long)Math.Round(good.Amount * march.Data.Real("tax"))))
            .ToTree();
        march.Load.Clear();
        march.Turn.PlayerOf(target.Owner).Gain(goods);
        Reports.Send(march.Turn, target.Owner, "report_supplied", target.Place, march.Lord.Name, goods: goods);
        Reports.Tell(march, "report_delivered", goods);
    }
}
