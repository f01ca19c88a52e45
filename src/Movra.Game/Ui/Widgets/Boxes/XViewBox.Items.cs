namespace Movra.Game;

// Methods that show items, rewards and resources.
public partial class XViewBox
{
    /// <summary>The item quality whose frame, "item_frame_orange", is used for all resources.</summary>
    private const int ResourceQuality = 7;

    // The resources that a reward can contain, most important first, and their icons. The entry "icon" stands for the
    // reward's own icon, if it has one.
    private static readonly (string Key, string Icon)[] s_rewardIcons =
    [
        ("diamond", "i-301"), ("stamina", "i-311"), ("i-321", "icon_energy"), ("honor", "arena_honor"),
        ("e_medal", "icon_adventure_medal"), ("w_boss_score", "world_boss_score"), ("exp", "EXP"),
        ("money", "icon_jinbi1"), ("icon", ""), ("wood", "chengbao_icon_wood"),
        ("water", "chengbao_icon_water"), ("crystal", "chengbao_icon_crystal"), ("king_score", "king_score"),
    ];

    public void SetItem(string itemID) => SetItem(itemID, 1);

    public void SetItem(string itemID, int count) => SetItem(CreateTree("item", itemID, "count", count));

    public void SetItem(JsonTree item)
    {
        ShowItem(item);
        if (showCount && item.GetInt("count") is > 0 and var count)
            SetRbText(count.ToString(CultureInfo.InvariantCulture));
        var type = TypeOf(item);
        if (type == ITEM_TYPE.HERO_MEMORY
            || (type != ITEM_TYPE.GEM && item.GetStringList("drop_source_list").Count > 0))
            PlaySoundOnPress();
    }

    /// <summary>
    /// Shows the first item of a reward or, if it has no items, the icon of its most important resource. Doesn't show
    /// the amount.
    /// </summary>
    public void SetReward(JsonTree reward)
    {
        if (reward.GetStringList("item_list") is [var first, ..])
        {
            SetItem(first, 1);
            return;
        }
        Clear();
        SetMaskTexture("item");
        ShowResource(GetRewardIcon(reward));

        static string GetRewardIcon(JsonTree reward)
        {
            foreach (var (key, icon) in s_rewardIcons)
            {
                if (key == "icon" && reward.GetString(key) is { Length: > 0 } rewardIcon)
                    return rewardIcon;
                if (key != "icon" && reward.GetInt(key) != 0)
                    return icon;
            }
            return "MainUI_Icon_Email";
        }
    }

    public void SetSuitPartItem(string itemId, int needCount, JsonTree ownedCounts) =>
        SetSuitPartItem(CreateTree("item", itemId, "needCount", needCount), ownedCounts);

    /// <summary>Shows an item that a set requires, with the owned and the required number.</summary>
    /// <param name="ownedCounts">How many of each item the player owns, by item id.</param>
    public void SetSuitPartItem(JsonTree item, JsonTree ownedCounts)
    {
        item["icon"] = item.GetString("iconName");
        ShowItem(item);
        var needed = item.GetInt("needCount");
        if (showCount && needed >= 0)
        {
            var owned = ownedCounts.GetInt(item.GetString("id"));
            item["ItemCount"] = owned;
            SetRbText(WidgetEx.FormatOwnedAndNeeded(owned, needed));
        }
        ShowTipOnClick(item);
    }

    public void SetMoney() => ShowResource("icon_jinbi1");

    public void SetDiamond() => ShowResource("i-301");

    public void SetExp() => ShowResource("EXP");

    public void SetStamina() => ShowResource("i-311");

    public void SetWood() => ShowResource("chengbao_icon_wood");

    public void SetWater() => ShowResource("chengbao_icon_water");

    public void SetCrystal() => ShowResource("chengbao_icon_crystal");

    private static JsonTree CreateTree(string table, string id, string key, int value)
    {
        var tree = JsonTree.Create(key, value);
        tree.prototype = ConfigManager.GetConfig(table, id);
        return tree;
    }

    private static ITEM_TYPE TypeOf(JsonTree item) => item.GetEnum<ITEM_TYPE>("type");

    private void ShowItem(JsonTree item)
    {
        Object.SetActive(true);
        Clear();
        var icon = item.GetString("icon");
        SetIcon(icon.Length > 0 ? icon : item.GetString("iconName"));
        var type = TypeOf(item);
        var quality = item.GetInt("quality");
        switch (type)
        {
            case ITEM_TYPE.HERO_MEMORY or ITEM_TYPE.FRAGMENT:
                SetLtImg(type == ITEM_TYPE.FRAGMENT ? "Icon_Fragment" : "hero_stone");
                SetBorder(s_fragmentQualityBorders, quality);
                SetMaskTexture("fragment");
                SetBg("fragment_bg");
                break;
            case ITEM_TYPE.FINDING:
                SetBorder(s_findingQualityBorders, quality);
                SetTopText(Localization.Get("s_finding"));
                SetMaskTexture("finding");
                break;
            default:
                // Items without an "icon" get the same frames as in XItemBoxBase, which numbers the qualities
                // differently.
                if (icon.Length == 0)
                    SetBg(XItemBoxBase.GetQualityFrame(quality));
                else
                    SetBorder(s_itemQualityBorders, quality);
                SetMaskTexture("item");
                return;
        }
        if (item.GetString("hero_id") is { Length: > 0 } and not "0" and var heroId)
            SetStar(ConfigManager.GetConfig("object", heroId)?.GetInt("star") ?? 0);
    }

    private void ShowResource(string icon)
    {
        SetIcon(icon);
        SetBorder(s_itemQualityBorders, ResourceQuality);
    }

    private void PlaySoundOnPress()
    {
        if (showTip)
            Object.SetPressListener(static (_, _) => { });
    }

    private void ShowTipOnClick(JsonTree item)
    {
        if (showTip)
            Object.SetListener(() => UITip.ShowZubItemTip(item, showCanUseHero));
    }
}
