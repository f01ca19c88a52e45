namespace Movra.Server;

/// <summary>
/// Receipts of the app stores. Only a store can tell a real one, and this server asks none: it refuses them all.
/// </summary>
internal sealed class MobileAction : GameAction
{
    public void androidExcPurchase() => Refuse();

    public void HuaWeiExcPurchase() => Refuse();

    public void AmazonExcPurchase() => Refuse();

    private static void Refuse() => throw new RefusalException("msg_cantPay");
}
