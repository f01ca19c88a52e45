namespace Movra.Server;

/// <summary>
/// Receipts of app stores. Only the store itself can verify a receipt, and this server asks no store, so it refuses
/// them all.
/// </summary>
internal sealed class MobileAction : GameAction
{
    public void androidExcPurchase() => Refuse();

    public void HuaWeiExcPurchase() => Refuse();

    public void AmazonExcPurchase() => Refuse();

    private static void Refuse() => throw new RefusalException("msg_cantPay");
}
