namespace Movra.Server;

/// <summary>
/// Lists the packs on sale and announces purchases, for payment channels that don't use ShopAction for this.
/// </summary>
internal sealed class gift_package : GameAction
{
    public void wantToBuy() => Orders.Announce(Player, Tables, Form.Id("package_id"));

    public void refresh() => Reply["activity"] = new Offers(Player).Pages(static _ => true);
}
