/*
 * Shows an item with its count and a list of ways to get it. Show packs its arguments into a tree,
 * and OnShow unpacks them, picks the ways by "type" and passes them to Fill, which makes one cell
 * for each. A click on a cell runs the action stored in its Way.
 */
namespace Movra.Game;

/// <summary>Tells where an item can be had, and leads there.</summary>
[RequiresChild("UpInfo/vb", typeof(XZubViewBox))]
[RequiresChild("UpInfo/ItemName", typeof(Label))]
[RequiresChild("list", typeof(XList))]
public partial class UIGetItem : XUI
{
    private const string Screen = "GetItemUI";

    private string m_itemId = "";
    /// <summary>
    /// Kept in a field because the purchase is clicked long after OnShow has returned. Null when
    /// the caller passed nothing.
    /// </summary>
    private StdCallbackFunc? cb;

    public UIGetItem() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    private static SceneObject Player => GlobalManager.main_actor!;

    private static ZubItemController Items => Player.GetZubItemController()!;

    /// <param name="type">"Item", "soulStone", "Gem" or "Advance".</param>
    /// <param name="cb">Runs when the item was bought from here.</param>
    public static void Show(string type, string itemId, StdCallbackFunc? cb) =>
        UIMgr.instance.ShowUI(Screen, JsonTree.Create("type", type, "itemId", itemId, "cb", cb));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        (m_itemId, cb) = (e.ps.GetString("itemId"), e.ps.GetObject("cb") as StdCallbackFunc);
        // The empty tree stands in for a missing configuration, so that the reads of row below
        // have an object to work on.
        var row = Items.GetItemCfg(m_itemId) ?? JsonTree.Empty;
        xWidget<XZubViewBox>("UpInfo/vb")!.SetItem(m_itemId, Items.GetItemCount(m_itemId));
        // "Gem" and "Advance" have one fixed way each, while the other two types read theirs from
        // data. An unknown type gives an empty name and no ways.
        var (name, ways) = e.ps.GetString("type") switch
        {
            "Gem" => ("item_name_GEM_RANDOM", [new Way(WayText("7"), () => Leave("BuyGemBoxUI"))]),
            "Advance" => (row.GetString("name"), [new Way(WayText("113"), LeaveForRuins)]),
            "soulStone" => (row.GetString("name"), (Items.GetItemGetWayTip(m_itemId)?.Values ?? []).Select(way => StoneWay($"{way}")).ToList()),
            "Item" => (row.GetString("name"), row.GetStringList("get_way").ConvertAll(ItemWay)),
            _ => ("", new List<Way>()),
        };
        xLabel("UpInfo/ItemName").SetTextKey(name);
        // Only "Item" closes the screen when there are no ways; the other types stay open with an
        // empty list.
        if (ways.Count == 0 && e.ps.GetString("type") == "Item")
        {
            CloseUI();
            return;
        }
        Fill(ways);
    }

    private void Fill(List<Way> ways)
    {
        var list = xWidget<XList>("list")!;
        // Resized first, so that each index below has a cell.
        list.Resize(ways.Count);
        foreach (var (index, way) in ways.Index())
        {
            var cell = list[index].Object;
            cell.GetWidget<Label>("name")!.Text = way.Name;
            cell.FindSubObjectRecursive("LockBtn")!.SetActive(way.Go is not null);
            cell.SetListener(way.Go);
        }
    }

    private static string WayText(string way) => Localization.Get("get_way_" + way);

    /// <summary>A place where the item can be had.</summary>
    /// <param name="Go">Leads there; null when there is nothing to open.</param>
    private sealed record Way(string Name, Action? Go);
}
