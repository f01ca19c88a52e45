namespace Movra.Game;

/// <summary>Lists the contents of a chest or the prizes of a draw.</summary>
public class UISpecialReward : EventScreen
{
    private const string Screen = "SpecialRewardUI";

    private UIEventCallback? m_cb;

    public UISpecialReward() => startsAtOnce = true;

    /// <param name="cb">Called when the list closes. Not called for an empty list, which isn't shown.</param>
    public static void ShowUI(List<ID_Count> item_list, UIEventCallback? cb)
    {
        if (item_list.Count == 0)
            Log.Error("item_list.Count == 0");
        else
            UIMgr.instance.ShowUI(Screen, JsonTree.Create("items", item_list, "cb", cb));
    }

    public static void ShowUI(JsonTree items, UIEventCallback? cb) => ShowUI(JsonTree.ToID_CountArray(items), cb);

    /// <summary>
    /// Like <see cref="ShowUI(JsonTree, UIEventCallback)"/>, but waits until earlier popups have closed. If a list is
    /// already waiting, the items are added to it.
    /// </summary>
    public static void ShowInQueue(JsonTree items, UIEventCallback? cb)
    {
        if (items.IsEmpty)
            return;
        var waiting = UIShowQueueMgr.instance.FindQueuedArguments(Screen) ?? JsonTree.Empty;
        var all = waiting.GetSubJsonTree("items", JsonTree.Empty).Clone();
        foreach (var id in items.GetKeys())
            all.AddInt(id, items.GetInt(id));
        UIShowQueueMgr.instance.ShowUI(Screen,
            JsonTree.Create("items", all, "cb", waiting.GetUIEventCallback("cb") + cb));
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        m_cb = e.ps.GetUIEventCallback("cb");
        List("list").Fill(e.ps.GetObject("items") as List<ID_Count> ?? e.ps.Goods("items"), static (row, item) =>
        {
            row.ShowItem(item);
            row.SetText("name", ItemName(item.id));
        });
    }

    public override void OnClose(XEvent e)
    {
        var cb = m_cb;
        m_cb = null;
        cb?.Invoke(JsonTree.Create("item_list", null));
        base.OnClose(e);
    }
}
