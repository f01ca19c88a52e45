namespace Movra.Game;

/// <summary>Shows what a reply has brought, after the popups before it.</summary>
public class UICommonReward : EventScreen
{
    private const string Screen = "CommonRewardUI";

    private string _button = "";

    /// <param name="cb">
    /// Hears "btnName" when the list is closed, however that happens. Nothing is shown and nothing called when nothing
    /// was gained.
    /// </param>
    /// <param name="title">The key of a text.</param>
    public static void Show(List<JsonTree>? syncItem, UIEventCallback? cb, string title)
    {
        if (ZubItemController.Gains(syncItem).IsEmpty)
            return;
        // What still waits is listed together with this.
        var waiting = UIShowQueueMgr.instance.Waiting(Screen) ?? JsonTree.Empty;
        List<JsonTree> all = [.. waiting.GetSubJsonTreeList("syncItem"), .. syncItem!];
        UIShowQueueMgr.instance.ShowUI(Screen, JsonTree.Create(
            "syncItem", all, "callBack", waiting.GetUIEventCallback("callBack") + cb, "title", title));
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        _button = "Close";
        SetText("title", Text(e.ps.GetString("title")));
        Object.ShowGains("List", e.ps.GetSubJsonTreeList("syncItem"));
    }

    public override void OnClose(XEvent e)
    {
        viewData?.GetUIEventCallback("callBack")?.Invoke(JsonTree.Create("btnName", _button));
        base.OnClose(e);
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("GetBtn", () =>
        {
            _button = "GetBtn";
            CloseUI();
        });
    }
}
