/*
 * Draws the facts about the current hero from m_hero, its configuration row m_heroCfg and
 * m_hero_id, which must be set before these methods run. UpdateGrowth redraws what depends on
 * level, stars and quality, while UpdateHeader and UpdateModel handle the name and the figure.
 * Tips and stone buttons are listeners that look up part of their data only when tapped.
 */
namespace Movra.Game;

// Displays the hero's name, figure, attributes, stars and soul stones.
public partial class UIHero
{
    private const int MaxStars = 5;

    /// <summary>
    /// The rows of attributes, each with the name of its widget, the attribute it shows, and the text key of its tip.
    /// </summary>
    private static readonly (string Row, string Property, string Tip)[] s_attributes =
    [
        ("hp", "max_hp", "hp_max"), ("attack", "attack", "attack"),
        ("def", "physical_defense", "physical_defense"), ("mdef", "magical_defense", "magical_defense"),
    ];

    /// <summary>
    /// Computed anew on each read, so the tip and the number on the screen both follow the current
    /// hero. Note that the two limits for star and quality take grade and quality in opposite
    /// order.
    /// </summary>
    private (int Star, int Quality, int Level) ArmyLimits
    {
        get
        {
            var (grade, quality) = (m_heroCfg.GetInt("grade"), m_hero.GetInt("quality", 1));
            return (HeroController.GetStarArmyLimit(grade, quality, m_hero.GetInt("star", 1)),
                HeroController.GetQualityArmyLimit(quality, grade),
                HeroController.GetHeroLvArmyLimit(m_hero.GetInt("lv", 1)));
        }
    }

    /// <summary>
    /// Shows the stars that a hero can reach, lights those that it has, and shows the icon of its quality.
    /// </summary>
    public static void UpdateHeroStarGroup(JsonTree hero, IReadOnlyList<Sprite> star_list, Sprite? star_quality)
    {
        for (var i = 0; i < star_list.Count; i++)
        {
            // The index starts at 0, so a hero with 3 of at most 4 stars lights sprites 0 to 2,
            // shows sprite 3 empty and hides sprite 4.
            star_list[i].Object.SetActive(i < hero.GetInt("max_star", MaxStars));
            star_list[i].SetSpriteName(i < hero.GetInt("star", 1) ? "star" : "star_empty");
        }
        star_quality.SetSpriteName($"image_s_q_{hero.GetInt("quality", 1)}");
    }

    private void BindTips()
    {
        // The level row has a tip but no attribute. It is appended only here, because
        // UpdateAttritube would otherwise look up a value for it.
        foreach (var (row, _, tip) in s_attributes.Append(("cur_lv", "", "word_HG")))
            xSubObject("attritubeG/" + row).SetListener(() => UITip.ShowTextTip(Text(tip)));
        // Types 1 to 3 have a tip of their own, such as "Hero_type_tips2"; other values get the
        // general text about power.
        xSubObject("hero_power").SetListener(() => UITip.ShowTextTip(
            Text(m_heroCfg.GetInt("hero_type") is >= 1 and <= 3 and var type
                ? "Hero_type_tips" + type
                : "word_fightingF")));
        // Lists the three parts whose sum UpdateAttritube shows as the number of soldiers.
        xSubObject("hero_soldier").SetListener(() => UITip.ShowTextTip($"""
            {Text("Hero_Soldier_Number")}
            {NameValue("Hero_Addition_Star", ArmyLimits.Star)}
            {NameValue("Hero_Addition_Quality", ArmyLimits.Quality)}
            {NameValue("Hero_Addition_Lv", ArmyLimits.Level)}
            """));
    }

    private void UpdateHeader()
    {
        var (quality, grade) = (m_hero.GetInt("quality", 1), m_heroCfg.GetInt("grade"));
        var color = XColorTable.HeroQualityToBBCode(quality);
        xLabel("HeroName").Text = $"{color}{Text(m_heroCfg.GetString("name"))}[-]";
        xLabel("HeroQuality").Text =
            $"{XColorTable.ColorToBBCode(HeroController.GetHeroGradeColor(grade))}{HeroController.GetHeroGradeName(grade, false)}[-]";
        xLabel("hero_type").Text = HeroController.QualityToName(quality, true);
        xWidget<Sprite>("talent").SetSpriteName(HeroController.GetHeroTalentIcon(m_heroCfg.GetInt("talent")));
        xLabel("label_hero_des").SetTextKey("hero_slogan_" + m_hero_id);
    }

    private void UpdateModel()
    {
        Figure.prefixAnimName = HeroController.GetHeroRandSkillActionName(m_hero_id) ?? "Win";
        Figure.PreviewModel(m_heroCfg.GetString("res_path"), m_heroCfg.GetFloat("scale", 1), new Vector3(0, -30, 0), "",
            "preview_hero");
    }

    /// <summary>Updates everything that changes when the hero gains a level.</summary>
    private void UpdateGrowth(bool use_xcount)
    {
        UpdateAttritube(use_xcount);
        // The order of the children decides which sprite stands for which star, so they must stay
        // sorted from first to last.
        UpdateHeroStarGroup(m_hero, [.. xChildren<Sprite>(xSubObject("StarGroup/star"))],
            FindWidget<Sprite>("star_quality"));
        UpdateButtons();
        UpdateRedPoint();
    }

    /// <param name="use_xcount">Whether the numbers count up to their new values.</param>
    private void UpdateAttritube(bool use_xcount)
    {
        // The attributes are recalculated instead of read from the hero. They include equipment
        // but neither skills nor title, and so does the power computed from them below. A locked
        // hero is calculated from its configuration row.
        var props = HeroController.GetHeroProp(m_heroIsLock ? m_heroCfg : m_hero).GetSubJsonTree("n_cp")!;
        var level = m_hero.GetInt("lv", 1);
        var army = ArmyLimits;
        // Halves are rounded away from zero: 1250.5 becomes 1251, where the default rounding to
        // even would give 1250.
        foreach (var (row, property, _) in s_attributes)
            ShowNumber($"attritubeG/{row}/value",
                (int)MathF.Round(props.GetFloat(property), MidpointRounding.AwayFromZero), use_xcount);
        ShowNumber("hero_power/value", HeroController.GetHeroSword(props, level), use_xcount);
        ShowNumber("hero_soldier/value", army.Star + army.Quality + army.Level, false);
        xLabel("cur_lv/value").Text = IsInMagicDoor
            ? $"{level}" : $"{level} / {HeroController.GetHeroMaxLevel(m_hero)}";
        xWidget<Sprite>("hero_power/icon").SetSpriteName(
            HeroController.GetHeroTypeIcon(m_heroCfg.GetInt("hero_type")) is { Length: > 0 } icon
                ? icon
                : "image_zhanli");
    }

    /// <summary>
    /// The animation starts from the number that the label shows at the moment, so "1,200" counts
    /// on from 1200, even if an earlier count was interrupted. Text that does not parse, such as an
    /// empty label, makes the value appear at once.
    /// </summary>
    private void ShowNumber(string path, int value, bool isAnimated)
    {
        var label = xLabel(path);
        var counter = label.Object.GetOrAddComponent<XCounter>();
        counter.isGrouped = true;
        if (isAnimated && int.TryParse(label.Text, NumberStyles.AllowThousands, CultureInfo.InvariantCulture,
            out var shownValue))
            counter.StartCount(shownValue, value, 1);
        else
            counter.SetTarget(value);
    }

    private void UpdateHeroStone(JsonTree hero)
    {
        var (star, quality) = (hero.GetInt("star", 1), hero.GetInt("quality", 1));
        // The button stays as long as either stars or quality can still rise; the quality limit is
        // looked up by the hero's grade.
        var canGrow = star < hero.GetInt("max_star", MaxStars)
            || quality < Heroes.GetHeroGradeMaxQuality().GetInt(m_heroCfg.GetString("grade"));
        var button = xWidget<XIconButton>("btn_soul");
        button.Object.SetActive(canGrow);
        UpdateEcChangeStoneBtn(canGrow);
        var stoneId = m_heroCfg.GetString("soulstone");
        var owned = Items.GetItemCount(stoneId);
        // The cost is asked for the star after the current one. At five stars that means star 6,
        // and the same number then decides whether a tap may lead to the quality dialog.
        var needed = HeroController.GetStoneCost(m_hero_id, quality, star + 1);
        button.SetIcon(star < MaxStars ? "icon_hunshi" : "btn_pinzhi");
        button.SetLabel(star < MaxStars ? NumberFormat.Fraction(owned, needed) : Text("H_Breach_tips6"));
        button.button.SetListener(() =>
        {
            // The stones are counted again on each tap, but star, quality and cost are those of
            // the last update, so this method must run again after they change. Missing stones
            // come first: the player is then sent to the sources of stones, whatever could be
            // raised.
            if (m_heroIsLock || Items.GetItemCount(stoneId) < needed)
                UIGetItem.Show("soulStone", stoneId, null);
            else if (star < MaxStars)
                UIHeroUpgradeStar.Show(m_hero_id, m_heroIds);
            else if (Heroes.HeroCanUpQuality(hero, false))
                UIHeroQualityBreach.Show(m_hero_id, m_heroIds, true);
        });
    }

    private void UpdateEcChangeStoneBtn(bool show)
    {
        var button = xWidget<XIconButton>("btn_exSoul");
        var stoneId = HeroController.GetHeroSStrong(m_hero_id) ?? "";
        // A hero without an exchange stone has an empty id here, which hides the button before the
        // id is used for an icon.
        button.Object.SetActive(show && !m_heroIsLock && stoneId.Length > 0 && Items.GetItemCount(stoneId) > 0);
        // ActiveSelf is the flag just set, regardless of whether the parents are visible. While it
        // is off, the old icon, label and listener remain, unseen.
        if (!button.Object.ActiveSelf)
            return;
        button.SetIcon(stoneId);
        button.SetLabel(NumberFormat.Grouped(Items.GetItemCount(stoneId)));
        button.button.SetListener(() => UIExchangeHeroStone.Show(stoneId, m_hero_id));
    }

    private void UpdateRedPoint()
    {
        // One button leads to both new stars and new quality, so either of the two hints marks it.
        xSubObject("btn_soul").SetGuidePoint(HasRedPoint("up_star") || HasRedPoint("brech"));
        xSubObject("btn_exSoul").SetGuidePoint(HasRedPoint("exChang"));
        xSubObject("UpgradeBtn").SetGuidePoint(HasRedPoint("up_lv"));
        xSubObject("WearEquipBtn").SetGuidePoint(HasRedPoint("equip"));
    }

    /// <summary>
    /// The key joins "hero", the hero's id and the kind of hint with dots. ShowUpgradeArrow uses
    /// the same check for "up_lv", so arrow and red point agree.
    /// </summary>
    private bool HasRedPoint(string redPointKey) => RedPoints.IsNeedHandle($"hero.{m_hero_id}.{redPointKey}");
}
