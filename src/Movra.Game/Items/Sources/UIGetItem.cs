namespace Movra.Game;

/// <summary>
/// Lists the sources where the player can get an item. Clicking a source opens its screen, if it has one.
/// </summary>
public partial class UIGetItem : XUI
{
    private const string Screen = "GetItemUI";

    private string m_itemId = "";
    private StdCallbackFunc? cb;

    public UIGetItem() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    private static SceneObject Player => GlobalManager.main_actor!;

    private static ZubItemController Items => Player.GetZubItemController();

    /// <param name="type">"Item" or "soulStone" to list the sources from the item's table row; "Gem" or "Advance" for a
    /// single fixed source.</param>
    /// <param name="cb">Called when the player has bought the item on this screen.</param>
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
        (name, IEnumerable<ItemSource> sources) = type switch
        {
            "Gem" => ("item_name_GEM_RANDOM", [new ItemSource("7", () => CloseAndOpen(UIBuyGemBox.Show))]),
            "Advance" => (name, [new ItemSource("113", CloseAndOpenWorld)]),
            "soulStone" => (name,
                (Items.GetItemGetWayTip(m_itemId)?.Values ?? []).Select(way => CreateStoneSource($"{way}"))
                    .OfType<ItemSource>()),
            "Item" => (name, row.GetStringList("get_way").Select(CreateItemSource)),
            _ => ("", Enumerable.Empty<ItemSource>()),
        };
        ShowCount();
        xLabel("ItemName").Text = XColorTable.ItemQualityToBBCode(row.GetInt("quality")) + Localization.Get(name);
        var list = xWidget<XList>("list");
        list.Clear();
        foreach (var way in sources)
            ShowSource(list.AddElement(layout: true)!.Object, way);
    }

    protected override void OnStart()
    {
        base.OnStart();
        Player.GetPropController().SetPropertyChangeEventListenerNextFrameOnce(
            "bagView.item_list", "count", this, _ => ShowCount());
    }

    private static void ShowSource(SceneObject cell, ItemSource source)
    {
        cell.SetListener(source.OnClick);
        cell.Need("LockBtn").SetActive(source.HasArrow);
        cell.Need("way").SetActive(!source.IsStage);
        cell.Need("level").SetActive(source.IsStage);
        if (source.IsStage)
            ShowLevel(cell, source.Id);
        else
        {
            var key = "get_way_" + source.Id;
            cell.GetWidget<Label>("name").SetTextKey(key);
            if (AssetStore.Current.HasSprite(key))
                cell.GetWidget<Sprite>("sign").SetSpriteName(key);
        }
    }

    /// <summary>Shows a campaign stage in the widgets "Icon", "ChapterTip" and "ChapterName" of a list row.</summary>
    internal static void ShowLevel(SceneObject cell, string id)
    {
        var normal = ConfigManager.GetConfig("barrier", id);
        var stage = normal ?? ConfigManager.GetConfig("barrier_elite", id) ?? JsonTree.Empty;
        // The chapter's number is part of its id, such as "CP6".
        var number = string.Concat(stage.GetString("chapter", stage.GetString("section"))!.Where(char.IsAsciiDigit));
        var chapter = string.Format(CultureInfo.InvariantCulture, Localization.Get("chapter_index"), number);
        cell.GetWidget<Sprite>("Icon").SetSpriteName("mark-" + stage.GetString("map"));
        cell.GetWidget<Label>("ChapterTip").Text =
            $"{chapter} [36A756]{Localization.Get(normal is null ? "copy_eliteMode" : "copy_normalMode")}[-]";
        cell.GetWidget<Label>("ChapterName").SetTextKey("barrier_name_" + id);
    }

    private void ShowCount() => xWidget<XZubViewBox>("vb").SetItem(m_itemId, Items.GetItemCount(m_itemId));

    /// <summary>A source where the player can get the item.</summary>
    /// <param name="Id">The number of the source, or the id of a campaign stage.</param>
    /// <param name="OnClick">Called when the source is clicked; null if there is nothing to open.</param>
    private sealed record ItemSource(string Id, Action? OnClick, bool HasArrow = true, bool IsStage = false);
}
