namespace Movra.Game;

/// <summary>Base of the screens that sell something.</summary>
public abstract class ShopScreen : PlayerScreen
{
    protected static ZubShopController Shop => Player.Need<ZubShopController>();

    /// <summary>
    /// Hears the id of each pack that is delivered while the screen is open; empty if it can't be read.
    /// </summary>
    protected void OnDelivery(Action<string> delivered) =>
        Player.Need<ZubMsgDispatch>().RegisterHandler(
            ZubMsgNo.ACK_SYS_NOTICE_PAY, this,
            e => delivered(JsonTree.ParseReceived(e.ps.GetString("msg"))?.GetString("info.id") ?? ""));
}
