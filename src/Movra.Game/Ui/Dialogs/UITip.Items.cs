namespace Movra.Game;

// Tips about items: what an item does and how to get it.
public partial class UITip
{
    private void ShowItem(SceneObject panel, JsonTree item)
    {
        var quality = panel.GetWidget<Label>("quality");
        quality.Text = "";
        var id = item.GetString("id");
        if (FindItem(id) is not { } row)
            return;
        var type = (ZUBITEM_TYPE)row.GetInt("type");
        var isHeroEquip = type == ZUBITEM_TYPE.EQUIPMENT_MILITARY;
        var color = isHeroEquip
            ? XColorTable.EquipQualityToBBColor(item.GetInt("quality"))
            : XColorTable.ItemQualityToBBCode(item.GetInt("quality"));
        ShowIconAndName(panel, item, color);
        if (isHeroEquip)
        {
            panel.GetWidget<XZubViewBox>("zubVb").SetStar(HeroController.GetHeroEquipLv(item));
            quality.Text = $"{color}{Localization.Get("euqip_quality_" + item.GetInt("quality"))}[-]";
        }
        // Moves the name and the quality up for hero equipment, which has a third line below them.
        SetY(panel, "ItemName", isHeroEquip ? 239 : 223);
        SetY(panel, "ItemQuality", isHeroEquip ? 206 : 190);
        ShowHeroType(panel, isHeroEquip, isHeroEquip ? ConfigManager.GetConfig("hero_eq", id + ".0") : null);

        var layout = ClearLayout(panel);
        if (!isHeroEquip)
            AddDescription(layout, item, type);
        var level = panel.GetWidget<Label>("ItemName/lv");
        level.Object.SetActive(type == ZUBITEM_TYPE.EQUIPMENT_LORD);
        if (type == ZUBITEM_TYPE.EQUIPMENT_LORD)
        {
            level.Text = row.IsSubJsonTree("effect")
                ? $"{HeadingColor}{Localization.Get("Lv_tips")}{row.GetInt("effect.need_lordlv")}"
                : "";
            quality.Text = EquipController.GetEquipQualityName(row.GetInt("quality"), true, true);
            foreach (var line in ZubItemController.GetLordEquipPropStrList(id, ""))
                AddRow(layout, BodyColor + line);
        }
        AddAttributes(layout, isHeroEquip ? ZubItemController.GetEquipCp(item) : row.GetSubJsonTree("cp"));
        AddWaysToGet(layout, id,
            type is ZUBITEM_TYPE.SOULSTONE or ZUBITEM_TYPE.EQUIPMENT_MILITARY or ZUBITEM_TYPE.EQUIPMENT_MILITARY_PIECE);
        layout.Layout();
    }

    /// <summary>
    /// Returns the table row of an item. If there is none, logs an error, closes the tip and returns null.
    /// </summary>
    private JsonTree? FindItem(string id)
    {
        if (ConfigManager.GetConfig("item", id) is { IsEmpty: false } row)
            return row;
        GlobalManager.LogError($"Unknow Item Id:\"{id}\"");
        CloseUI();
        return null;
    }

    private static void ShowIconAndName(SceneObject panel, JsonTree item, string color)
    {
        panel.GetWidget<XZubViewBox>("zubVb").SetItem(item, true, true);
        panel.GetWidget<Label>("name").Text = $"{color}{Localization.Get(item.GetString("name"))}[-]";
    }

    private static void SetY(SceneObject panel, string childName, float y)
    {
        var transform = panel.Need(childName).Transform;
        transform.LocalPosition = transform.LocalPosition with { Y = y };
    }

    /// <summary>Shows which type of hero can wear a piece of equipment.</summary>
    private static void ShowHeroType(SceneObject panel, bool isHeroEquip, JsonTree? equipRow)
    {
        var (caption, heroTypeName, icon) = ("", "", "");
        if (equipRow is not null)
        {
            var heroType = equipRow.GetInt("hero_type");
            (var color, icon) = heroType switch
            {
                3 => (XColorTable.ItemQualityToBBCode(2), "icon_minjie"),
                2 => (XColorTable.ItemQualityToBBCode(3), "icon_zhili"),
                1 => (XColorTable.ItemQualityToBBCode(6), "icon_liliang"),
                _ => ("", "icon_liliang"),
            };
            caption = $"{HeadingColor}{Localization.Get("word_career")}:[-] ";
            heroTypeName = $"{color}{Localization.Get("hero_type_" + heroType)}[-]";
        }
        var occupation = panel.Need("occupation");
        occupation.GetWidget<Label>("Label").Text = caption;
        occupation.GetWidget<Label>("occupationValue").Text = heroTypeName;
        var iconHolder = occupation.Need("occupationSp");
        iconHolder.SetActive(isHeroEquip);
        iconHolder.GetWidget<Sprite>("icon").SetSpriteName(icon);
    }

    private static void AddDescription(XLayout layout, JsonTree item, ZUBITEM_TYPE type)
    {
        if (item.GetString("describe") is not { Length: > 0 } key)
            return;
        var text = Localization.Get(key);
        if (item.GetSubJsonTree("effect") is { IsEmpty: false } effect)
            text = text.Replace("{0}", effect.GetString(effect.GetKeys()[0]), StringComparison.Ordinal);
        else if (type == ZUBITEM_TYPE.EXP_L)
            text = text.Replace("{0}", item.GetString("count"), StringComparison.Ordinal);
        AddHeading(layout, "word_source");
        AddRow(layout, $"{BodyColor}{text}[-]", 20, Pivot.TopLeft);
    }

    private static void AddAttributes(XLayout layout, JsonTree? attributes)
    {
        if (attributes is not { IsEmpty: false })
            return;
        AddHeading(layout, "word_attribute");
        foreach (var key in attributes.GetKeys())
        {
            AddRow(
                layout,
                $"{BodyColor}{Localization.Get(key)}  +{PropertyFormatMgr.FormatPropValue(key, attributes.GetFloat(key))}[-]",
                0, Pivot.TopLeft);
        }
    }

    /// <param name="isFromCampaign">Whether the item comes only from the campaign. If so, one line for the whole
    /// campaign replaces the list.</param>
    private static void AddWaysToGet(XLayout layout, string id, bool isFromCampaign)
    {
        if (GlobalManager.main_actor?.FindZubItemController()?.GetItemGetWayTip(id) is not { } ways)
            return;
        AddHeading(layout, "bk_access");
        foreach (var key in ways.GetKeys())
        {
            var way = isFromCampaign ? "word_BARRIERALL" : "get_way_" + ways.GetString(key);
            AddRow(layout, $"{BodyColor}{Localization.Get(way)}[-]", 40, Pivot.TopLeft);
            if (isFromCampaign)
                break;
        }
    }

    private static void AddHeading(XLayout layout, string key)
    {
        const int headingHeight = 38;
        layout.AddHorizontal().SetCSSTag("tip_desc").SetAlign(Pivot.BottomLeft)
            .AddText($"{HeadingColor}{Localization.Get(key)}[-]", "heading_style", out _).AddEmptyRow(headingHeight);
    }

    /// <param name="height">The minimum height of the row.</param>
    private static void AddRow(XLayout layout, string text, int height = 0, Pivot? align = null)
    {
        var row = layout.AddHorizontal().SetCSSTag("tip_desc");
        if (align is { } pivot)
            row.SetAlign(pivot);
        row.AddText(text);
        if (height > 0)
            row.AddEmptyRow(height);
    }
}
