namespace Movra.Game;

/// <summary>What a hero's legion skills give the army that he leads.</summary>
internal static class LegionBonuses
{
    private const int Skills = 5, FirstSkill = 6, AgainstMonsters = 4;

    private static readonly string[] s_typeIcons = ["bubing_biao", "gongbing_biao", "qibing_biao", "fashibing_biao",
        "qiangbing_biao"];

    /// <param name="againstBoss">Only what counts against a boss.</param>
    public static IEnumerable<(string Key, float Value)> Of(JsonTree hero, bool againstBoss)
    {
        var last = hero.GetInt("star") + HeroController.GetLegionSkillsStartIndex(hero.GetInt("quality")) - 1;
        for (var place = Math.Max(last - Skills + 1, FirstSkill); place <= last; place++)
        {
            var id = ConfigManager.Table("hero").GetString($"{hero.GetString("id")}.sk{place}");
            if (id == "" || ConfigManager.GetConfig("skill_legion", id) is not { } skill
                || againstBoss && skill.GetInt("skill_type") != AgainstMonsters)
                continue;
            foreach (var (effect, _) in skill.GetSubJsonTree("effect") ?? JsonTree.Empty)
                if (!againstBoss || effect is "damage_monster" or "spd_monster")
                    yield return ($"{skill.GetInt("target_f")}_{effect}", skill.GetFloat("effect." + effect));
        }
    }

    public static List<(string Key, float Value)> Sum(IEnumerable<(string Key, float Value)> bonuses) =>
        [.. bonuses.GroupBy(bonus => bonus.Key)
            .Select(same => (same.Key, Value: MathF.Round(same.Sum(bonus => bonus.Value), 3)))
            .Where(sum => sum.Value != 0)];

    public static string ValueText((string Key, float Value) bonus) =>
        $"[36A756]{(bonus.Value < 0 ? "" : "+")}{PropertyFormatMgr.FormatPropValue(bonus.Key, bonus.Value)}[-]";

    /// <summary>
    /// An icon for each type of soldiers that he favours, or for each bonus against a boss, with what it means.
    /// </summary>
    public static IEnumerable<(string Icon, string Tip)> Badges(JsonTree hero, bool againstBoss) =>
        Sum(Of(hero, againstBoss))
            .GroupBy(bonus => againstBoss ? bonus.Key == "10_damage_monster" ? "icon_gongji" : "xingjunsudu"
                : s_typeIcons.ElementAtOrDefault(int.Parse(bonus.Key.Split('_')[0], CultureInfo.InvariantCulture) - 1))
            .Where(badge => badge.Key != null)
            .Select(badge =>
                (badge.Key!, string.Join('\n',
                    badge.Select(bonus => $"{Localization.Get("buff_name_" + bonus.Key)} {ValueText(bonus)}"))));
}
