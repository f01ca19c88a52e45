namespace Movra.Game;

/// <summary>Shows the items that the player has just received.</summary>
public class UIShowItemFrame : XUI
{
    private JsonTree m_items = JsonTree.Empty;

    public UIShowItemFrame() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    /// <param name="items">The number of each item, by item id.</param>
    public static void ShowUI(JsonTree items, UIEventCallback? cb) =>
        UIMgr.instance.ShowUI("ShowItemFrameUI", JsonTree.Create("items", items, "cb", cb));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        m_items = e.ps.GetSubJsonTree("items", JsonTree.Empty);
        var list = xWidget<XList>("rewardList");
        list.Resize(m_items.Count);
        foreach (var (index, id) in m_items.GetKeys().Index())
        {
            list[index].Object.Name = $"reward{index}";
            list[index].Object.NeedInChildren<XZubViewBox>().SetItem(id, m_items.GetInt(id));
        }
    }

    protected override void OnStart()
    {
        base.OnStart();
        xButton("takeBtn").SetListener(ShowGainsAndClose);
        xButton("Close").SetListener(ShowGainsAndClose);
    }

    private void ShowGainsAndClose()
    {
        if (!m_items.IsEmpty)
            UITaskReward.ShowGetRewardsFlowToTopLeft(m_items, null, null);
        CloseUI();
    }
}
