namespace Movra.Game;

// The tab with the other player's heroes.
public partial class UIViewLordInfo
{
    private JsonTree _hero = JsonTree.Empty;

    private XModelPreviewer HeroFigure => xWidget<XModelPreviewer>("heroMode");

    protected override void OnEnabled()
    {
        base.OnEnabled();
        PointerEvents.Current.Pressed += HideLegions;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        PointerEvents.Current.Pressed -= HideLegions;
    }

    private void UpdateHeroTab()
    {
        var heroes = new List<JsonTree>();
        foreach (var (id, record) in data.SubTree("hero_data").SubTrees())
        {
            if (ConfigManager.GetConfig("hero", id) is not { } row)
                continue;
            var hero = record.Clone();
            (hero["id"], hero.prototype) = (id, row);
            heroes.Add(hero);
        }
        List("herolist").Fill(heroes, (cell, hero) =>
        {
            cell.NeedInChildren<XHeroHead>().SetHead(hero, checkHeroInLan: false);
            cell.SetListener(() => UpdateHeroInfo(hero));
        });
        if (heroes.Count > 0)
            UpdateHeroInfo(heroes.Find(hero => hero.GetString("id") == _hero.GetString("id")) ?? heroes[0]);
    }

    private void UpdateHeroInfo(JsonTree hero)
    {
        _hero = hero;
        var page = xSubObject("HeroInfo");
        var level = hero.GetInt("lv");
        var quality = hero.GetInt("quality", 1);
        var color = XColorTable.HeroQualityToBBCode(quality);
        var attributes = HeroController.GetHeroProp(hero).SubTree("n_cp");
        HeroFigure.PreviewFigure(hero.GetString("res_path"));
        UIHero.UpdateHeroStarGroup(
            hero, [.. page.Need("star").GetComponentsInChildren<Sprite>()], page.FindWidget<Sprite>("star_quality"));
        page.SetText("HeroName", $"{color}{Text(hero.GetString("name"))}[-]");
        page.SetText("HeroQuality", HeroController.GetHeroGradeName(hero.GetInt("grade"), true));
        page.SetText("hero_type", $"{color}{Text($"hero_quality_{quality}")}[-]");
        page.SetText("cur_lv/value", $"{level}");
        page.SetText("hero_soldier/value", $"{HeroController.GetHeroArmyLimit(hero):N0}");
        page.SetText("hero_power/value", $"{HeroController.GetHeroSword(attributes, level):N0}");
        foreach (var (field, name) in (ReadOnlySpan<(string, string)>)
            [("hp", "max_hp"), ("attack", "attack"), ("def", "physical_defense"), ("mdef", "magical_defense")])
        {
            page.SetText(field + "/value",
                NumberFormat.Grouped(PropertyFormatMgr.FormatPropValue(name, attributes.GetFloat(name))));
        }
        List("skills")
            .Fill(SkillController.GetSkillsIDs(hero).Where(static id => !ConfigManager.Row("skill", id).IsEmpty),
                (cell, id) =>
                {
                    cell.SetSprite("Icon", ConfigManager.Row("skill", id).GetString("icon"));
                    cell.GetWidget<Sprite>("Icon").SetGrey(!hero.SubTree("skills").ContainsKey(id));
                    cell.SetListener(() => ShowSkill(id));
                });
    }

    private void ShowSkill(string id)
    {
        var skill = ConfigManager.Row("skill", id).Clone();
        skill["level"] = SkillController.getSkillUnlockLvById(_hero.GetString("id"), _hero.GetInt("lv"), id);
        // Otherwise, the tip would ask whether the player's own hero has unlocked the skill.
        skill["unlocked"] = true;
        // An epic hero never reaches the level at which some skills improve once more.
        skill["show_next_lv_desc"] = SkillController.GetSkillLvUnLockNeedHeroLv(id, skill.GetInt("level") + 1)
            <= Heroes.GetHeroMaxGradeQualityStarLevel(_hero);
        UITip.ShowZubHeroSkillTip(skill);
        if (skill.GetString("execute_action_id") is { Length: > 0 } action)
            HeroFigure.PlayAnimation(action);
    }

    private void ToggleLegions()
    {
        var popup = xSubObject("Mskill/win");
        popup.SetActive(!popup.ActiveSelf);
        // From quality 2, all five skills are active: those not yet unlocked have the effects of the quality before.
        var (quality, star) = (_hero.GetInt("quality", 1), _hero.GetInt("star", 1));
        popup.SetText("mskill_lbl_list", string.Join('\n',
            LegionSkill.GetHeroLegionSkills(_hero, quality)
                .Where(skill => quality > 1 || skill.IsUnlocked(quality, star))
                .Select(static skill => skill.Name)));
    }

    private void HideLegions(SceneObject? pressed, bool isDown)
    {
        if (isDown && pressed?.Name != "rule_btn")
            SetActive("Mskill/win", false);
    }
}
