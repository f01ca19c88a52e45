namespace Movra.Game;

// Methods that show different kinds of content in a box.
public partial class XItemBoxBase
{
    private const int SecondsPerHour = 3600, Million = 1_000_000;

    /// <summary>Shows an amount of something that isn't an item, such as experience.</summary>
    public void SetExp(int count, string icon)
    {
        Clear();
        ShowIcon(icon);
        SetMaskTexture("item");
        ShowCount(count);
    }

    public void SetLordSkill(JsonTree item)
    {
        Clear();
        var icon = item.GetString("icon");
        if (GetItemType(item) == ZUBITEM_TYPE.SOULSTONE)
        {
            SetTopLeftImg("hero_stone");
            // The id of a soul stone is its hero's id plus one letter.
            if (item.GetString("id") is { Length: > 0 } id && ConfigManager.GetConfig("hero", id[..^1]) is { } hero)
                icon = hero.GetString("icon");
        }
        ShowIcon(icon);
        if (showCount)
            SetLblText(item.GetString("count", "0"));
        ShowTipOnClick(UITip.ShowZubLordSkillTip, item);
    }

    /// <param name="skillLv">The skill's level. 0 means that the hero hasn't learnt the skill, which is then shown in
    /// grey.</param>
    public void SetHeroSkill(JsonTree item, int skillLv, bool show_next_lv_desc)
    {
        Clear();
        var skill = item.Clone();
        skill["level"] = skillLv;
        skill["show_next_lv_desc"] = show_next_lv_desc;
        ShowIcon(skill.GetString("icon"));
        SetLblText(skillLv == 0 ? "" : skillLv.ToString(CultureInfo.InvariantCulture));
        SetGray(skillLv == 0);
        SetLblBg(false);
        ShowTipOnClick(UITip.ShowZubHeroSkillTip, skill);
    }

    public void SetSuitPart(string suitPartId, int needCount, int ownCount)
    {
        var suitPart = JsonTree.Create("needCount", needCount, "ownCount", ownCount);
        suitPart.prototype = ConfigManager.GetConfig("item", suitPartId);
        SetSuitPart(suitPart);
    }

    /// <summary>Shows a part of an equipment set with the owned and the required number.</summary>
    public void SetSuitPart(JsonTree suitPart)
    {
        Clear();
        ShowIcon(suitPart.GetString("iconName"));
        SetBgSpriteByQuality(suitPart.GetInt("quality"));
        if (showCount)
            SetLblText(WidgetEx.FormatOwnedAndNeeded(suitPart.GetInt("ownCount"), suitPart.GetInt("needCount")));
        ShowTipOnClick(UITip.ShowZubSuitPartTip, suitPart);
    }

    /// <summary>
    /// Shows a hero. If the tree has no prototype, the hero's configuration supplies the values that the tree lacks.
    /// </summary>
    public void SetHero(JsonTree hero)
    {
        Clear();
        hero.prototype ??= ConfigManager.GetConfig("hero", hero.GetString("id"));
        m_viewboxType = "hero";
        ShowIcon(hero.GetString("icon"));
        var quality = hero.GetInt("quality") is var heroQuality and not 0 ? heroQuality : hero.GetInt("grade");
        SetBg(s_heroQualityBorder[Math.Clamp(quality, 0, s_heroQualityBorder.Count - 1)]);
        var levelText = "Lv." + hero.GetString("lv", "0");
        if (hero.GetInt("lv") != 0)
            SetTLLblText(levelText);
        SetStar(hero.GetInt("star"));
        if (!showTalent || info is not { } talentInfo)
            return;
        talentInfo.SetActive(true);
        talentInfo.FindWidget<Sprite>("talent").SetSpriteName(HeroController.GetHeroTypeIcon(hero.GetInt("hero_type")));
        SetText(talentInfo.FindSubObjectRecursive("level"), levelText);
    }

    /// <summary>
    /// Shows the frame of a hero's military rank. Ranks with a "quality_lv" of 2 or more also get a badge.
    /// </summary>
    public void SetHeroMilitary(int military_lv)
    {
        if (ConfigManager.GetConfig("hero_military_quality", military_lv) is not { } rank)
            return;
        var spritePrefix = "military_" + rank.GetString("quality");
        SetFrame(spritePrefix + "_border");
        if (Military is not { } badge || rank.GetInt("quality_lv") < 2)
            return;
        badge.SetActive(true);
        badge.FindWidget<Sprite>("bg").SetSpriteName(spritePrefix + "_bg");
        badge.FindWidget<Sprite>("lv").SetSpriteName("military_lv_" + rank.GetString("quality_lv"));
    }

    protected static ZUBITEM_TYPE GetItemType(JsonTree item) => (ZUBITEM_TYPE)item.GetInt("type");

    protected static JsonTree CreateItem(string itemID, int count)
    {
        var item = JsonTree.Create("count", count);
        item.prototype = ConfigManager.GetConfig("item", itemID);
        return item;
    }

    protected void ShowCount(int count)
    {
        if (showCount)
            SetLblText(count < Million ? NumberFormat.Grouped(count)
                // Rounds down to thousands, because longer numbers don't fit into a box.
                : LocalizationMgr.FormatNumberByResource(count - count % 1000));
    }

    /// <summary>
    /// Shows everything about an item except its icon: frame, count, tip and, for items that grant time, the hours.
    /// </summary>
    protected void ShowItemDetails(JsonTree item, bool needMask)
    {
        var type = GetItemType(item);
        if (needMask)
            SetMaskTexture("item", item.GetString("id"));
        var quality = item.GetInt("quality");
        SetBgSpriteByQuality(
            type == ZUBITEM_TYPE.EQUIPMENT_MILITARY ? ZubItemController.EquipQualityToItemQuality(quality) : quality);
        ShowCount(item.GetInt("count"));
        ShowTipOnClick(static shown => UITip.ShowZubItemTip(shown, false), item);
        var hours = type is ZUBITEM_TYPE.HEP_GJ_TIME or ZUBITEM_TYPE.M_GJ_TIME or ZUBITEM_TYPE.H_D_GJ_TIME
            ? item.GetInt("item_time") / SecondsPerHour
            : 0;
        if (hours > 0)
            SetTMLblText($"{hours}{Localization.Get("word_hour")}");
    }
}
