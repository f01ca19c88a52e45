namespace Movra.Game;

/// <summary>
/// Shows the QR code of a payment, which the player can scan or open on this machine. Closes when the goods are
/// delivered.
/// </summary>
public class UIQrCode : XUI
{
    private const int PixelsPerModule = 8;

    public UIQrCode() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    /// <param name="e">Contains the text of the QR code as "cells".</param>
    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        var url = e.ps.GetString("cells");
        var pack = PayController.GetPackRow(e.ps.GetString("recharge_id"));
        xWidget<Picture>("code").Texture = XUtil.CreateQrCodeTexture(QrCode.Create(url, quietZone: true),
            PixelsPerModule);
        xLabel("price").Text = pack is null
            ? e.ps.GetString("price")
            : PayController.GetPrice(PaymentPriceType.price, pack);
        xButton("open").SetListener(() => DeviceInfo.Current.OpenUrl(url));
    }

    protected override void OnStart()
    {
        base.OnStart();
        GlobalManager.main_actor!.Need<ZubMsgDispatch>().RegisterHandler(ZubMsgNo.ACK_SYS_NOTICE_PAY, this,
            _ => CloseUI());
    }
}
