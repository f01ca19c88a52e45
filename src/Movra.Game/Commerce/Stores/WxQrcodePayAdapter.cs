/*
 * Adds the callback URL and the player's ids to the order, has PayController create it as
 * "wx_qrcode", and opens the QR code screen from the created order. The price and "recharge_id"
 * shown there come from the order passed in.
 */
namespace Movra.Game;

/// <summary>Pays by a QR code that the player scans with another device.</summary>
public sealed class WxQrcodePayAdapter : ServerOrderBridge
{
    public static WxQrcodePayAdapter instance => GetOrCreate<WxQrcodePayAdapter>();

    public override IEnumerator StartPay(JsonTree order)
    {
        m_payReq = order;
        (order["pay_cb_url"], order["actor_uid"], order["actor_id"]) =
            (Config.GetString("wx_pay_cb_url"), Lord!.uid, Lord.id);
        PayController.CreateEmptyOrder(order, "wx_qrcode", createdOrder =>
            UIMgr.instance.ShowUI("QrCodeUI", JsonTree.Create(
            "cells", createdOrder.GetObject("cells"), "prepay_id", createdOrder.GetString("prepay_id"),
            "price", order.GetInt("price"), "recharge_id", order.GetString("recharge_id"))));
        onPaySuccess("ok");
        yield return CreateResult(EventMode);
    }
}
