namespace Movra.Game;

/// <summary>
/// The panel of the bag that describes the selected item: its effect, where to get more, and buttons to use it or break
/// it down.
/// </summary>
[RequiresChild("buttons/tip_useBtn", typeof(Button))]
public sealed class XPacketTip : XUIBehaviour
{
    /// <summary>
    /// The icon of each hero type, and the item quality that determines the colour of the type's name.
    /// </summary>
    private static readonly (string Icon, int Quality)[] s_heroTypes = [("icon_liliang", 6), ("icon_zhili", 3),
        ("icon_minjie", 2)];

    private static SceneObject Player => GlobalManager.main_actor!;

    /// <param name="isEquip">Whether the entry is a piece of hero equipment.</param>
    /// <param name="cell">The cell that the panel's arrow points at.</param>
    public void Show(JsonTree entry, bool isEquip, SceneObject cell)
    {
        var id = entry.GetString("id");
        if (ConfigManager.GetConfig("item", id) is not { } row)
            return;
        Object.SetActive(true);
        xWidget<Widget>("tip_xsj").Center =
            (int)(WidgetTree.GetBounds(cell, Object).Center.X - Object.Need<Widget>().LocalRect.Center.X);
        var box = xWidget<XZubViewBox>("vb");
        box.showTip = false;
        box.SetItem(id, entry.GetInt(isEquip ? "num" : "count"));
        xLabel("Name").Text = FormatInQualityColor(row, row.GetString("name"));
        xSubObject("Equip").SetActive(isEquip);
        xLabel("source_title").SetTextKey(isEquip ? "word_attribute" : "word_source");
        xLabel("source_content").Text = isEquip ? GetEquipString(entry) : Describe(row);
        if (isEquip)
            ShowEquipInfo(id, row);
        ShowSources(id, row);
        ShowButtons(row);
    }

    protected override void OnStart()
    {
        base.OnStart();
        xButton("tip_useBtn2").SetListener(UIDarknessActivity.Show);
        xButton("btn_decompose").SetListener(UIDecomposeShop.Show);
    }

    private static string Describe(JsonTree row)
    {
        var text = Localization.Get(row.GetString("describe"));
        return row.GetSubJsonTree("effect").GetFirstPair() is { } first
            ? text.Replace("{0}", row.GetString("effect." + first.Key), StringComparison.Ordinal)
            : text;
    }

    private static string GetEquipString(JsonTree piece)
    {
        var properties = ZubItemController.GetEquipCp(piece) ?? JsonTree.Empty;
        return string.Join('\n', properties.GetKeys()
            .Select(name =>
                $"{Localization.Get(name)}  +{PropertyFormatMgr.FormatPropValue(name, properties.GetFloat(name))}"));
    }

    private static string FormatSources(JsonTree row, JsonTree ways) =>
        (ZUBITEM_TYPE)row.GetInt("type") is ZUBITEM_TYPE.EQUIPMENT_MILITARY or ZUBITEM_TYPE.EQUIPMENT_MILITARY_PIECE
            ? Localization.Get("word_BARRIERALL")
            : string.Join(',', ways.Values.Select(way => Localization.Get($"get_way_{way}")));

    /// <summary>Returns the localised text of a key in the colour of an item's quality.</summary>
    private static string FormatInQualityColor(JsonTree row, string key)
    {
        var quality = row.GetInt("quality");
        var isPiece = (ZUBITEM_TYPE)row.GetInt("type") == ZUBITEM_TYPE.EQUIPMENT_MILITARY;
        var color = isPiece ? XColorTable.EquipQualityToBBColor(quality) : XColorTable.ItemQualityToBBCode(quality);
        return $"{color}{Localization.Get(key)}[-]";
    }

    private void ShowEquipInfo(string id, JsonTree row)
    {
        xLabel("quality").Text = FormatInQualityColor(row, $"euqip_quality_{row.GetInt("quality")}");
        var equipRow = ConfigManager.GetConfig("hero_eq", id + ".0");
        xSubObject("career").SetActive(equipRow is not null);
        if (equipRow is null)
            return;
        var type = equipRow.GetInt("hero_type");
        var (icon, quality) = type >= 1 && type <= s_heroTypes.Length
            ? s_heroTypes[type - 1] : (s_heroTypes[0].Icon, 0);
        xLabel("occupation").Text = $"[B19201]{Localization.Get("word_career")}:[-] ";
        xLabel("occupationValue").Text =
            $"{XColorTable.ItemQualityToBBCode(quality)}{Localization.Get($"hero_type_{type}")}[-]";
        xWidget<Sprite>("occupationSp/icon").SetSpriteName(icon);
    }

    private void ShowSources(string id, JsonTree row)
    {
        var ways = Player.GetZubItemController().GetItemGetWayTip(id);
        xSubObject("access").SetActive(ways is not null);
        if (ways is not null)
            xLabel("access_content").Text = FormatSources(row, ways);
    }

    private void ShowButtons(JsonTree row)
    {
        var type = (enItemType)row.GetInt("type");
        var isUsable = row.GetBool("useable");
        var isBait = type == enItemType.LURE_DRUG;
        var canDecompose = row.GetSubJsonTree("resolve") is { IsEmpty: false } && GlobalManager.IS_NEW_MAP
            && Player.GetFeatureController().CheckFeatureIsUnlock("DECOMPOSE_SHOP");
        xSubObject("buttons").SetActive(isUsable || isBait || canDecompose);
        xSubObject("tip_useBtn").SetActive(isUsable);
        xSubObject("tip_useBtn2").SetActive(isBait);
        xSubObject("btn_decompose").SetActive(canDecompose);
        xButton("tip_useBtn").SetTextKey(type == enItemType.LURE_DRUG_STUFF ? "word_synthesis" : "word_use");
    }
}
