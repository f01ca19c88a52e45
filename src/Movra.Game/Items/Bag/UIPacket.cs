namespace Movra.Game;

/// <summary>
/// The bag, with a page for each kind of item. Clicking an item shows its description and lets the player use it.
/// </summary>
[RequiresChild("Packet/clip", typeof(ScrollView))]
public partial class UIPacket : XUI
{
    private const string Screen = "PacketUI";
    private const string SpecialRedPoint = "MORE.bagView.special";
    private const string ItemsPath = "bagView.item_list";
    private const int MinCells = 54;

    private static readonly (string Tab, enPackType Pack)[] s_tabs =
    [
        ("special", enPackType.Special), ("resource", enPackType.Resource), ("battle", enPackType.Battle),
        ("accelerate", enPackType.Accelerate), ("other", enPackType.Other), ("equip", enPackType.Equip),
    ];

    private List<JsonTree> m_entries = [];
    private enPackType m_packType = enPackType.Special;
    private UIToggleEx m_tabs = null!;
    private ScrollView m_scroll = null!;
    private XScrollList m_list = null!;

    public UIPacket() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    private static SceneObject Player => GlobalManager.main_actor!;

    private static PropController Store => Player.GetPropController();

    /// <summary>Loads the bag from the server, then opens the screen on the given page.</summary>
    public static void ShowUI(enPackType select) =>
        Player.GetZubItemController().GetBagView(reply => UIMgr.instance.ShowUI(
            Screen, JsonTree.Create("items", reply.GetSubJsonTree("item_list"),
                "select", select.ToString().ToLowerInvariant())));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        m_useBtn.Object.SetActive(false);
        m_tabs.SetTab(e.ps.GetString("select", "special"));
        ShowRedPoint();
    }

    /// <summary>Refreshes the current page.</summary>
    [Callable]
    public void UpdateUI()
    {
        try
        {
            UpdateCurrentCategory();
        }
        catch (Exception e)
        {
            GlobalManager.LogException(e);
        }
    }

    [Callable]
    public void NotifyUpdateUI() => UpdateUI();

    protected override void OnStart()
    {
        base.OnStart();
        (m_tabs, m_scroll, m_list) =
            (xWidget<UIToggleEx>("Category"), xWidget<ScrollView>("Packet"), xWidget<XScrollList>("list"));
        xLabel("TitleBG/title").SetTextKey("word_backpack");
        m_tabs.SetListener(OnTab);
        m_list.SetUpdateItemCallback(FillCell);
        BindSelection();
        Player.GetGuideController().SetEventListener(SpecialRedPoint, this, _ => ShowRedPoint());
        Store.SetPropertyChangeEventListenerNextFrameOnce(ItemsPath, "bag", this, _ =>
        {
            if (IsActive())
                UpdateUI();
        });
    }

    private void OnTab()
    {
        var tab = Array.Find(s_tabs, tab => tab.Tab == m_tabs.currentTab?.Name);
        if (tab.Tab is null)
            return;
        m_packType = tab.Pack;
        HidePacketTip();
        ScrollToStart();
        UpdateUI();
    }

    /// <summary>
    /// Refreshes the current page, and returns to its start if no item is left in view. The selected item stays
    /// selected while the player still has it.
    /// </summary>
    private void UpdateCurrentCategory()
    {
        var selectedKey = m_tip.Object.ActiveSelf ? GetEntryKey(m_curSelectItem) : null;
        m_entries = GetItemsByPackType(m_packType);
        in_adjust = true;
        m_list.Resize(Math.Max(m_entries.Count, MinCells));
        in_adjust = false;
        var index = selectedKey is null ? -1 : m_entries.FindIndex(entry => GetEntryKey(entry) == selectedKey);
        if (index >= 0 && m_list.allVirtualElements[index].element is { } cell)
            ItemClickAction(m_entries[index], cell.Need<XZubViewBox>());
        else
            HidePacketTip();
        // The last items in view may have been used up.
        var viewTop = m_scroll.Panel.LocalRect.Top;
        if (!m_list.allVirtualElements.Take(m_entries.Count).Any(item =>
            item.element is { } box && WidgetTree.GetBounds(box, m_scroll.Object).Center.Y < viewTop))
            ScrollToStart();
    }

    private void ScrollToStart()
    {
        m_pageExtent.Height = m_scroll.Panel.Height;
        m_scroll.ResetPosition();
    }

    private static string? GetEntryKey(JsonTree? entry) =>
        entry?.GetString("unid") is { Length: > 0 } piece ? piece : entry?.GetString("id");

    private void ShowRedPoint() =>
        m_tabs.Object.Need("special").SetGuidePoint(Player.GetGuideController().IsNeedHandle(SpecialRedPoint));
}
