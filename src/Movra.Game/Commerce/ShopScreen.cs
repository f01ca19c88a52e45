namespace Movra.Game;

/// <summary>Base class of the screens that sell something.</summary>
public abstract class ShopScreen : PlayerScreen
{
    protected static ZubShopController Shop => Player.Need<ZubShopController>();

    /// <summary>
    /// Registers a callback for delivered packs. The callback receives the pack's id, or "" if the server's message
    /// can't be read.
    /// </summary>
    protected void OnDelivery(Action<string> onDelivered) =>
        Player.Need<ZubMsgDispatch>().RegisterHandler(
            ZubMsgNo.ACK_SYS_NOTICE_PAY, this,
            e => onDelivered(JsonTree.ParseReceived(e.ps.GetString("msg"))?.GetString("info.id") ?? ""));
}
