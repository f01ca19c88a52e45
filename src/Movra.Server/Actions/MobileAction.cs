namespace Movra.Server;

/// <summary>
/// Refuses all receipts of app stores. Only the store itself can verify a receipt, and this server doesn't contact any
/// store.
/// </summary>
internal sealed class MobileAction : GameAction
{
    public void androidExcPurchase() => Refuse();

    public void HuaWeiExcPurchase() => Refuse();

    public void AmazonExcPurchase() => Refuse();

    private static void Refuse() => throw new RefusalException("msg_cantPay");
}
