/*
 * Fills the box with skills, heroes, monsters, equipment, players and similar content. Most
 * methods start with a helper that calls Clear and sets the icon, and then add the mask, frame,
 * background and texts; these additions must come after the helper, or Clear would undo much of
 * them. SetTrap and SetSoldierQulity skip Clear and overwrite single parts, so whatever they don't
 * set stays visible.
 */
namespace Movra.Game;

// Methods that show heroes, skills, players and other content that isn't an item.
public partial class XViewBox
{
    private const string HeroBackground = "hero_quality_white_1";
    private const int StarsPerTier = 5;

    public void SetSkillItem(string skillId)
    {
        // The tree has no values of its own; the skill's configuration row is attached as its
        // prototype, for ShowItem and the tip to read from.
        var item = new JsonTree { prototype = ConfigManager.GetConfig("skill", skillId) };
        SetSkillItem(item);
    }

    public void SetSkillItem(JsonTree item)
    {
        ShowItem(item);
        // If showTip is on, this replaces a click handler set earlier with SetListener.
        ShowTipOnClick(item);
    }

    public void SetSkill(JsonTree skill)
    {
        ShowIcon(skill);
        SetMaskTexture("finding");
    }

    public void SetSkillIcon(string skillID) => ShowConfiguredIcon("skill", skillID, s_skillQualityBorders);

    public void SetSkillDisplay(JsonTree skill, bool isAratifactSkill)
    {
        ShowIcon(skill);
        // The frame comes from the configuration row for the skill's level, not from a quality in
        // the skill itself. Without a row, no frame is set.
        if (SkillController.GetSkillQualityConfig(skill.GetInt("level")) is { } row)
            SetBorder(s_skillQualityBorders, row.GetInt("quality"));
    }

    public void SetHero(JsonTree hero, string title = "", JsonTree? battleSkill = null)
    {
        ShowIcon(hero);
        SetMaskTexture("hero");
        SetBg(HeroBackground);
        // Only a hero with quality 0 gets a frame here, chosen by "quality_level_show" with 1 as
        // the default.
        if (hero.GetInt("quality") == 0)
            SetBorder(s_heroQualityBorders, hero.GetInt("quality_level_show", 1));
        if (showLevel)
            ShowLevel(hero);
        SetStar(HeroController.GetHeroStar(hero));
    }

    public void SetHeroIcon(string heroID) => ShowConfiguredIcon("object", heroID, s_heroQualityBorders);

    public void SetHeroCircle(JsonTree hero)
    {
        ShowIcon(hero);
        SetMaskTexture("hero_circle");
        // Limits the key to 1 to 6, so a quality of 0 gets the green frame of key 1 and a quality
        // of 9 that of key 6.
        SetBorder(s_heroQualityCircleBorders,
            Math.Clamp(hero.GetInt("quality", 1), 1, s_heroQualityCircleBorders.Count - 1));
        ShowLevel(hero);
    }

    public void SetUnknownHero()
    {
        Clear();
        SetIcon("Tip_Icon_New_Hero");
        SetBg(HeroBackground);
    }

    public void SetMonster(JsonTree monster, int level)
    {
        ShowIcon(monster);
        if (monster.GetInt("quality") == 0)
            SetBorder(s_heroQualityBorders, 1);
        if (monster.GetString("monster_type") == "boss")
            SetBottomText("BOSS");
        // Has to follow ShowIcon, because Clear removes press listeners.
        PlaySoundOnPress();
    }

    /// <param name="customStarLevel">The star level to show, or -1 for the equipment's own star level.</param>
    public void SetSoulEquip(JsonTree sEquip, bool showEnchantLevel, int customStarLevel = -1)
    {
        ShowIcon(sEquip);
        SetMaskTexture("sequip");
        // Tests for -1 rather than for a positive number because 0 is a valid star level with a
        // frame of its own.
        SetSoulEquipStarLevel(customStarLevel != -1 ? customStarLevel : sEquip.GetInt("star_level"));
        if (showEnchantLevel)
            SetSoulEquipEnchantLevel(sEquip.GetInt("enchant_level"));
        SetBg("sequip_bg");
    }

    /// <summary>
    /// Shows the enchantment level as stars. After every five levels, the row starts again in the next colour.
    /// </summary>
    public void SetSoulEquipEnchantLevel(int enchantLevel)
    {
        // Subtracting 1 keeps a full row in its own colour: level 5 gives tier 0 with five stars,
        // level 6 gives tier 1 with one star. Level 0 gives tier 0 with no stars. From level 31
        // on, the tier stays at 5 and the star count exceeds five, until XStarLevel caps it at the
        // length of its row.
        var tier = Math.Clamp((enchantLevel - 1) / StarsPerTier, 0, s_soulEquipEnchatStar.Count - 1);
        SetStarLevel(enchantLevel - StarsPerTier * tier, s_soulEquipEnchatStar[tier]);
    }

    public void SetSoulEquipStarLevel(int starLevel) => SetBorder(s_soulEquipQualityBorders, starLevel);

    public void SetArtifact(JsonTree artifact)
    {
        ShowIcon(artifact);
        SetBorder(s_artifactQualityBorders, artifact.GetInt("level"));
        SetBg(HeroBackground);
    }

    public void SetNation(JsonTree nation)
    {
        ShowIcon(nation);
        SetMaskTexture("sequip");
        SetSoulEquipStarLevel(5);
    }

    public void SetMine(JsonTree mine) => ShowIcon(mine);

    /// <summary>Shows the icon of a player's rank, and the player's level.</summary>
    public void SetActor(JsonTree actor)
    {
        ShowRank(actor);
        SetRbText("Lv " + actor.GetString("level"));
    }

    public void SetActor(SceneObject actor)
    {
        // An object without a property controller leaves the box untouched, with its previous
        // content.
        if (actor.FindPropController() is { } properties)
            SetActor(properties.m_jsonTree);
    }

    /// <summary>Shows the icon of a player's rank, without the level.</summary>
    public void SetMainActor(SceneObject actor)
    {
        if (actor.FindPropController() is { } properties)
            ShowRank(properties.m_jsonTree);
    }

    /// <summary>Changes the icon, name and number without clearing the rest of the box.</summary>
    public void SetTrap(int trapCount, JsonTree trap)
    {
        // With no Clear before it, an empty "head" leaves the previous icon in place, as an empty
        // "name" does the previous name.
        SetIcon(trap.GetString("head"));
        SetName(trap.GetString("name"));
        SetNum(trapCount.ToString(CultureInfo.InvariantCulture));
    }

    /// <summary>Changes the icon and texts without clearing the rest of the box.</summary>
    public void SetSoldierQulity(string name, string icon, string ownedCount, string quality)
    {
        SetName(name);
        SetIcon(icon);
        SetNum(ownedCount);
        // The quality is the ending of a localisation key, and an empty one blanks the label.
        SetQulity(quality);
    }

    /// <summary>
    /// Clears the box even if the content has no icon; SetIcon ignores an empty name, so the icon
    /// then stays hidden.
    /// </summary>
    private void ShowIcon(JsonTree content)
    {
        Clear();
        SetIcon(content.GetString("icon"));
    }

    private void ShowConfiguredIcon(string table, string id, IReadOnlyDictionary<int, string> borders)
    {
        Clear();
        // An unknown id leaves the box cleared, without icon or frame.
        if (ConfigManager.GetConfig(table, id) is not { } row)
            return;
        SetIcon(row.GetString("icon"));
        SetBorder(borders, 1);
    }

    private void ShowRank(JsonTree actor)
    {
        Clear();
        // A rank without a configuration row yields an empty name, which SetIcon ignores, so the
        // icon remains hidden after Clear.
        SetIcon(ConfigManager.GetConfig("nobility", actor.GetString("arena.nobility"))?.GetString("icon") ?? "");
    }

    private void ShowLevel(JsonTree hero)
    {
        // Level 0 writes nothing. The corner is then empty, unless SKIP_TEXT made Clear keep an
        // earlier text.
        if (hero.GetInt("level") is var level and not 0)
            SetRbText(level.ToString(CultureInfo.InvariantCulture));
    }
}
