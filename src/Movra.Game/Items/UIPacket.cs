/*
 * Shows the player's bag one page at a time. ShowUI fetches the bag from the server and then opens
 * the screen with the name of a tab. The tab's listener, OnTab, sets m_packType and calls
 * UpdateUI, which rebuilds m_entries from the player's properties and resizes the list, whose
 * cells are filled by FillCell. A change of the item list comes in through Refresh, which rebuilds
 * the page and chooses the same item again.
 */
namespace Movra.Game;

/// <summary>The bag: a page for each kind of item. A click on an item tells about it and lets the player use it.</summary>
[RequiresChild("Category", typeof(UIToggleEx))]
[RequiresChild("TitleBG/title", typeof(Label))]
[RequiresChild("Packet", typeof(ScrollView))]
[RequiresChild("list", typeof(XScrollList))]
[RequiresChild("PacketTip", typeof(XPacketTip))]
public partial class UIPacket : XUI
{
    private const string Screen = "PacketUI";
    private const string SpecialNode = "MORE.bagView.special";
    private const int Columns = 5;
    /// <summary>
    /// 11 rows of 5 make 55 cells, the least a page has.
    /// </summary>
    private const int LeastCells = 11 * Columns;

    /// <summary>
    /// Tab must be the lower-case name of Pack, because ShowUI sends that name as "select" and
    /// OnTab finds the row by the toggle's name.
    /// </summary>
    private static readonly (string Tab, enPackType Pack, string Title)[] s_tabs =
    [
        ("special", enPackType.Special, "pack_type_1"), ("resource", enPackType.Resource, "pack_type_2"), ("battle", enPackType.Battle, "pack_type_3"),
        ("accelerate", enPackType.Accelerate, "pack_type_4"), ("other", enPackType.Other, "pack_type_5"), ("equip", enPackType.Equip, "word_wearing"),
    ];

    /// <summary>
    /// Replaced as a whole by UpdateUI, so an entry held from before is no longer in it. A cell's
    /// index is an index into this list.
    /// </summary>
    private List<JsonTree> m_entries = [];
    private enPackType m_packType = enPackType.Special;
    private JsonTree? m_curSelectItem;
    /// <summary>
    /// This and the two fields below are set in OnStart, which has to run before OnShow uses them.
    /// </summary>
    private UIToggleEx m_tabs = null!;
    private XScrollList m_list = null!;
    private XPacketTip m_tip = null!;

    public UIPacket() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    private static SceneObject Player => GlobalManager.main_actor!;

    private static PropController Store => Player.GetPropController()!;

    /// <summary>Opens the bag as the server has it now.</summary>
    public static void ShowUI(enPackType select) => Player.GetZubItemController()!.GetBagView(reply => UIMgr.instance.ShowUI(
        Screen, JsonTree.Create("items", reply.GetSubJsonTree("item_list"), "select", select.ToString().ToLowerInvariant())));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        m_tabs.SetTab(e.ps.GetString("select", "special"));
        ShowRedPoint();
    }

    /// <summary>Fills the page anew.</summary>
    [Callable]
    public void UpdateUI()
    {
        // Comes first because the chosen entry belongs to the old list. Anyone who wants to keep
        // the choice must save its id before this call.
        HidePacketTip();
        m_entries = GetItemsByPackType(m_packType);
        // Whole rows, so that no page looks torn off.
        m_list.Resize(Math.Max(m_entries.Count, LeastCells));
    }

    [Callable]
    public void NotifyUpdateUI() => UpdateUI();

    protected override void OnStart()
    {
        base.OnStart();
        (m_tabs, m_list, m_tip) = (xWidget<UIToggleEx>("Category")!, xWidget<XScrollList>("list")!, xWidget<XPacketTip>("PacketTip")!);
        m_tabs.SetListener(OnTab);
        // Set before the first Resize, so that the list has a way to fill its cells.
        m_list.SetUpdateItemCallback(FillCell);
        m_tip.Used = Use;
        xSubObject("drag").SetListener(HidePacketTip, "NULL");
        Player.GetGuideController()!.SetEventListener(SpecialNode, this, _ => ShowRedPoint());
        Store.SetPropertyChangeEventListenerNextFrameOnce("bagView.item_list", "bag", this, _ => Refresh());
    }

    /// <summary>The entries of a page: items with their configuration behind them, or pieces of hero equipment.</summary>
    private static List<JsonTree> GetItemsByPackType(enPackType pack)
    {
        // Equipment lies under another property and is keyed by piece, not by item id.
        if (pack == enPackType.Equip)
            return GetPieces();
        var (entries, items) = (new List<JsonTree>(), Store.GetSubJsonTree("bagView.item_list") ?? JsonTree.Empty);
        foreach (var (id, _) in items)
            if (FindRow(id) is { } row && row.GetInt("pack") == (int)pack)
                entries.Add(new JsonTree { prototype = row, ["id"] = id, ["count"] = items.GetInt(id) });
        // Lowest "sort" first; OrderBy is stable, so equal values keep the order of the store.
        return [.. entries.OrderBy(static entry => entry.GetInt("sort"))];
    }

    private static List<JsonTree> GetPieces()
    {
        // The quality travels beside the entry because the entry doesn't carry the configuration
        // row it comes from.
        var pieces = new List<(JsonTree Entry, int Quality)>();
        foreach (var (uid, value) in Store.GetSubJsonTree("bagView.hero_equip_new") ?? JsonTree.Empty)
        {
            // A value that isn't a tree is dropped before FindRow, so it logs nothing; an unknown
            // id is logged and skipped.
            if (value is not JsonTree piece || FindRow(piece.GetString("id")) is not { } row || row.GetInt("pack") != (int)enPackType.Equip)
                continue;
            // The key of the store goes along as "unid", the one value that tells two pieces with
            // the same id apart.
            var entry = JsonTree.Create("id", piece.GetString("id"), "num", piece.GetInt("num"), "exp", piece.GetInt("exp"), "unid", uid);
            pieces.Add((entry, row.GetInt("quality")));
        }
        return [.. pieces.OrderByDescending(static piece => piece.Quality).Select(static piece => piece.Entry)];
    }

    private static JsonTree? FindRow(string id)
    {
        var row = ConfigManager.GetConfig("item", id);
        if (row is null)
            Log.Error("unknow item id:" + id);
        return row;
    }

    /// <summary>Shows the bag after a change. The player may use several of an item one by one, so it stays chosen.</summary>
    private void Refresh()
    {
        if (!IsActive())
            return;
        // Read before UpdateUI, which clears the choice. With three of an item and one used, the
        // new entry has count 2 and is found by id; when the last is gone, nothing is found and
        // the tip stays hidden. Equipment is left out, since an id may fit several pieces.
        var chosen = m_packType == enPackType.Equip ? null : m_curSelectItem?.GetString("id");
        UpdateUI();
        if (chosen is not null && m_entries.Find(entry => entry.GetString("id") == chosen) is { } still)
            Choose(still);
    }

    private void OnTab()
    {
        // When no tab matches, Find returns a tuple of defaults. Its null Title leads to the
        // general title, and its null Tab ends the method with the old page kept.
        var tab = Array.Find(s_tabs, tab => tab.Tab == m_tabs.currentTab?.Name);
        xLabel("TitleBG/title").SetTextKey(tab.Title ?? "word_backpack");
        if (tab.Tab is null)
            return;
        m_packType = tab.Pack;
        xWidget<ScrollView>("Packet")!.ResetPosition();
        UpdateUI();
    }

    private void ShowRedPoint() => m_tabs.Object.FindSubObject("special").SetGuidePoint(Player.GetGuideController()!.IsNeedHandle(SpecialNode));
}
