namespace Movra.Server;

/// <summary>The packs on offer, for payment channels that request them here.</summary>
internal sealed class gift_package : GameAction
{
    public void wantToBuy() => Orders.Announce(Player, Tables, Form.Id("package_id"));

    public void refresh() => Reply["activity"] = new Offers(Player).Pages(static _ => true);
}
