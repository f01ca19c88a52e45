namespace Movra.Server;

/// <summary>The packs on offer, as pay channels ask for them.</summary>
internal sealed class gift_package : GameAction
{
    public void wantToBuy() => Orders.Announce(Player, Tables, Form.Id("package_id"));

    public void refresh() => Reply["activity"] = new Offers(Player).Pages(static _ => true);
}
