namespace Movra.Game;

/// <summary>Base of the screens that sell something.</summary>
public abstract class ShopScreen : XUI
{
    protected const string BagPath = "bagView.item_list";

    protected ShopScreen() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    protected static SceneObject Player => GlobalManager.main_actor!;

    protected static ZubShopController Shop => Player.GetComponent<ZubShopController>()!;

    protected static ZubItemController Items => Player.GetZubItemController();

    protected static FeatureController Features => Player.GetFeatureController();

    protected static PropController Store => Player.GetPropController();

    protected static int Diamonds => Store.GetInt("user_info.score.D");

    /// <summary>The arguments of the last showing.</summary>
    protected JsonTree Args { get; private set; } = JsonTree.Empty;

    public sealed override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Args = e.ps;
        Draw();
    }

    protected static void Tell(string message) => UIMgr.instance.ShowMessage(message);

    /// <summary>Whether a feature is open; if not, the player is told why.</summary>
    protected static bool HasUnlock(string feature)
    {
        var isOpen = Features.CheckFeatureIsUnlock(feature);
        if (!isOpen)
            Tell(Features.GetUnlockTip(feature));
        return isOpen;
    }

    protected abstract void Draw();

    /// <summary>Redraws when one of some properties changes while the screen is open.</summary>
    protected void Follow(Action redraw, params ReadOnlySpan<string> paths)
    {
        foreach (var path in paths)
            Store.SetPropertyChangeEventListener(path, this, _ => WhileOpen(_ => redraw())(JsonTree.Empty));
    }

    /// <summary>Hears the id of each pack that is delivered while the screen is open; empty if it can't be read.</summary>
    protected void OnDelivery(Action<string> delivered) =>
        Player.GetComponent<ZubMsgDispatch>()!.RegisterHandler(
            ZubMsgNo.ACK_SYS_NOTICE_PAY, this, e => delivered(JsonTree.ParseReceived(e.ps.GetString("msg"))?.GetString("info.id") ?? ""));

    protected UIEventCallback WhileOpen(UIEventCallback cb) => new XUIEventCallback(this, cb).Callback;
}
