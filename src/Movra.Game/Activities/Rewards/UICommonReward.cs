namespace Movra.Game;

/// <summary>Lists the items that the player has gained with a reply. Waits until earlier popups have closed.</summary>
public class UICommonReward : EventScreen
{
    private const string Screen = "CommonRewardUI";

    private string _pressedButton = "";

    /// <param name="cb">Called when the list closes, with the pressed button, "GetBtn" or "Close", as "btnName". Not
    /// called if there are no gains, because no list is shown then.</param>
    /// <param name="title">The localization key of the title.</param>
    public static void Show(List<JsonTree>? syncItem, UIEventCallback? cb, string title)
    {
        if (ZubItemController.GetGains(syncItem).IsEmpty)
            return;
        // If a list is still waiting to be shown, adds the new items to it.
        var waiting = UIShowQueueMgr.instance.FindQueuedArguments(Screen) ?? JsonTree.Empty;
        List<JsonTree> all = [.. waiting.GetSubJsonTreeList("syncItem"), .. syncItem!];
        UIShowQueueMgr.instance.ShowUI(Screen, JsonTree.Create(
            "syncItem", all, "callBack", waiting.GetUIEventCallback("callBack") + cb, "title", title));
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        _pressedButton = "Close";
        SetText("title", Text(e.ps.GetString("title")));
        Object.ShowGains("List", e.ps.GetSubJsonTreeList("syncItem"));
    }

    public override void OnClose(XEvent e)
    {
        viewData?.GetUIEventCallback("callBack")?.Invoke(JsonTree.Create("btnName", _pressedButton));
        base.OnClose(e);
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("GetBtn", () =>
        {
            _pressedButton = "GetBtn";
            CloseUI();
        });
    }
}
