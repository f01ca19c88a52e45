namespace Movra.Game;

// Tips about the soul stones of heroes: how many a hero needs, and what his legion gains from them.
public partial class UITip
{
    private const int LegionSkillCount = 5;

    /// <summary>
    /// Returns the legion skills that a hero has at his highest quality. Each contains its unlock condition as
    /// "unlock_cfg".
    /// </summary>
    public static List<JsonTree> GetHeroLegionSkills(JsonTree hero)
    {
        var maxQuality = GlobalManager.main_actor!.GetHeroController().GetHeroGradeMaxQuality()
            .GetInt(hero.GetString("grade"));
        var startIndex = HeroController.GetLegionSkillsStartIndex(maxQuality);
        var skills = new List<JsonTree>(LegionSkillCount);
        for (var i = startIndex; i < startIndex + LegionSkillCount; i++)
        {
            var id = hero.GetString("sk" + i);
            var skill = ConfigManager.GetConfig("skill_legion", id)?.Clone() ?? new JsonTree();
            skill["id"] = id;
            skill["unlock_cfg"] = ConfigManager.GetConfig("skill_hero_unlock", "sk" + i);
            skills.Add(skill);
        }
        return skills;
    }

    private void ShowSoulStone(SceneObject panel, JsonTree item)
    {
        var id = item.GetString("id");
        if (FindItem(id) is null)
            return;
        ShowIconAndName(panel, item, XColorTable.ItemQualityToBBCode(item.GetInt("quality")));
        var owned = GlobalManager.main_actor!.GetZubItemController().GetItemCount(id);
        panel.GetWidget<Label>("ItemNun").Text = Localization.NameValue(Localization.Get("castle_have"), owned);
        // The item id of a hero's soul stones is the hero's id followed by one more letter.
        var hero = ConfigManager.GetConfig("kuv_hero", id[..^1]);
        var maxStarRows = LastEntry(ConfigManager.GetConfig("hero_star", hero?.GetString("grade")));
        panel.GetWidget<Label>("RequireNum").Text =
            NumberFormat.Grouped(LastEntry(maxStarRows)?.GetString("stone_num") ?? "");

        var layout = ClearLayout(panel);
        if (item.GetString("describe") is { Length: > 0 } description)
        {
            AddHeading(layout, "word_source");
            AddRow(layout, $"{BodyColor}{Localization.Get(description)}[-]", 68);
        }
        AddWaysToGet(layout, id, isFromCampaign: true);
        if (hero is not null)
            AddLegionSkills(layout, hero);
        layout.Layout();
    }

    private static void AddLegionSkills(XLayout layout, JsonTree hero)
    {
        AddHeading(layout, "boss_legionSkills");
        foreach (var skill in GetHeroLegionSkills(hero))
        {
            var quality = HeroController.QualityToName(skill.GetInt("unlock_cfg.need_quality"), false);
            var condition = string.Format(
                CultureInfo.InvariantCulture, Localization.Get("new_legion_stars"), quality,
                skill.GetInt("unlock_cfg.need_star"));
            AddRow(layout, $"[BB0303]{Localization.Get(skill.GetString("skill_name"))}{condition}");
            var effects = skill.GetSubJsonTree("effect") ?? JsonTree.Empty;
            foreach (var key in effects.GetKeys())
            {
                // Rounds to three decimals before Floor, because a float such as 0.57 is slightly less than its decimal
                // value.
                var percent = Math.Floor(Math.Round(effects.GetFloat(key) * 100.0, 3));
                AddRow(layout,
                    $"{BodyColor}{Localization.Get(skill.GetString("desc_name"))}{GainColor}{(percent > 0 ? " +" : " ")}{percent}%");
            }
        }
        AddRow(layout, GainColor + Localization.Get("hero_MaxBuff"));
    }

    /// <summary>Returns the last entry of a table whose entries are numbered from 1.</summary>
    private static JsonTree? LastEntry(JsonTree? entries) =>
        entries?.GetSubJsonTree(entries.Count.ToString(CultureInfo.InvariantCulture));
}
