namespace Movra.Game;

/// <summary>Shows what a reply has brought.</summary>
[RequiresChild("List", typeof(XList))]
public class UICommonReward : EventScreen
{
    /// <param name="cb">Hears "btnName". Nothing is shown and nothing called when nothing was gained.</param>
    /// <param name="title">The key of a text.</param>
    public static void Show(List<JsonTree>? syncItem, UIEventCallback? cb, string title)
    {
        if (!ZubItemController.Gains(syncItem).IsEmpty)
            UIMgr.instance.ShowUI("CommonRewardUI", JsonTree.Create("syncItem", syncItem, "callBack", cb, "title", title));
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Object.Put("title", Text(e.ps.GetString("title")));
        Object.ShowGains("List", e.ps.GetSubJsonTreeList("syncItem"));
    }

    protected override void OnStart()
    {
        base.OnStart();
        foreach (var button in (string[])["Close", "GetBtn"])
        {
            Object.OnClick(button, () =>
            {
                viewData?.GetUIEventCallback("callBack")?.Invoke(JsonTree.Create("btnName", button));
                CloseUI();
            });
        }
    }
}
