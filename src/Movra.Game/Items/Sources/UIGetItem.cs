namespace Movra.Game;

/// <summary>Tells where an item can be had, and leads there.</summary>
public partial class UIGetItem : XUI
{
    private const string Screen = "GetItemUI";

    private string m_itemId = "";
    private StdCallbackFunc? cb;

    public UIGetItem() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    private static SceneObject Player => GlobalManager.main_actor!;

    private static ZubItemController Items => Player.GetZubItemController();

    /// <param name="type">"Item", "soulStone", "Gem" or "Advance".</param>
    /// <param name="cb">Runs when the item was bought from here.</param>
    public static void Show(string type, string itemId, StdCallbackFunc? cb) =>
        UIMgr.instance.ShowUI(Screen, JsonTree.Create("type", type, "itemId", itemId, "cb", cb));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        m_itemId = e.ps.GetString("itemId");
        cb = e.ps.GetObject("cb") as StdCallbackFunc;
        var type = e.ps.GetString("type");
        var row = Items.GetItemCfg(m_itemId) ?? JsonTree.Empty;
        if (type == "Item" && !row.ContainsKey("get_way"))
        {
            CloseUI();
            return;
        }
        var name = EquipController.GetZubConfigItemName(m_itemId);
        (name, IEnumerable<Way> ways) = type switch
        {
            "Gem" => ("item_name_GEM_RANDOM", [new Way("7", () => Leave(UIBuyGemBox.Show))]),
            "Advance" => (name, [new Way("113", LeaveForWorld)]),
            "soulStone" => (name,
                (Items.GetItemGetWayTip(m_itemId)?.Values ?? []).Select(way => StoneWay($"{way}")).OfType<Way>()),
            "Item" => (name, row.GetStringList("get_way").Select(ItemWay)),
            _ => ("", Enumerable.Empty<Way>()),
        };
        ShowCount();
        xLabel("ItemName").Text = XColorTable.ItemQualityToBBCode(row.GetInt("quality")) + Localization.Get(name);
        var list = xWidget<XList>("list");
        list.Clear();
        foreach (var way in ways)
            Fill(list.AddElement(layout: true)!.Object, way);
    }

    protected override void OnStart()
    {
        base.OnStart();
        Player.GetPropController().SetPropertyChangeEventListenerNextFrameOnce(
            "bagView.item_list", "count", this, _ => ShowCount());
    }

    private static void Fill(SceneObject cell, Way way)
    {
        cell.SetListener(way.Go);
        cell.Need("LockBtn").SetActive(way.HasArrow);
        cell.Need("way").SetActive(!way.IsLevel);
        cell.Need("level").SetActive(way.IsLevel);
        if (way.IsLevel)
            FillLevel(cell, way.Id);
        else
        {
            var key = "get_way_" + way.Id;
            cell.GetWidget<Label>("name").SetTextKey(key);
            if (AssetStore.Current.HasSprite(key))
                cell.GetWidget<Sprite>("sign").SetSpriteName(key);
        }
    }

    /// <summary>Names a level of the campaign in a row's "Icon", "ChapterTip" and "ChapterName".</summary>
    internal static void FillLevel(SceneObject cell, string id)
    {
        var normal = ConfigManager.GetConfig("barrier", id);
        var level = normal ?? ConfigManager.GetConfig("barrier_elite", id) ?? JsonTree.Empty;
        // The campaign counts levels within a chapter by "section", and has the chapter's number in its id.
        var number = string.Concat(level.GetString("chapter", level.GetString("section"))!.Where(char.IsAsciiDigit));
        var chapter = string.Format(CultureInfo.InvariantCulture, Localization.Get("chapter_index"), number);
        cell.GetWidget<Sprite>("Icon").SetSpriteName("mark-" + level.GetString("map"));
        cell.GetWidget<Label>("ChapterTip").Text =
            $"{chapter} [36A756]{Localization.Get(normal is null ? "copy_eliteMode" : "copy_normalMode")}[-]";
        cell.GetWidget<Label>("ChapterName").SetTextKey("barrier_name_" + id);
    }

    private void ShowCount() => xWidget<XZubViewBox>("vb").SetItem(m_itemId, Items.GetItemCount(m_itemId));

    /// <summary>A place where the item can be had.</summary>
    /// <param name="Id">The number of a way, or the name of a level of the campaign.</param>
    /// <param name="Go">Leads there; null when there is nothing to open.</param>
    private sealed record Way(string Id, Action? Go, bool HasArrow = true, bool IsLevel = false);
}
