namespace Movra.Game;

/// <summary>Lists the bonuses that a hero's legion skills give to the army under his command.</summary>
internal static class LegionBonuses
{
    private const int SkillCount = 5, MinSkillIndex = 6, MonsterSkillType = 4;

    private static readonly string[] s_typeIcons = ["bubing_biao", "gongbing_biao", "qibing_biao", "fashibing_biao",
        "qiangbing_biao"];

    /// <param name="againstBoss">Whether to return only the bonuses that count against a boss.</param>
    public static IEnumerable<(string Key, float Value)> GetBonuses(JsonTree hero, bool againstBoss)
    {
        var lastSkill = hero.GetInt("star") + HeroController.GetLegionSkillsStartIndex(hero.GetInt("quality")) - 1;
        for (var skillIndex = Math.Max(lastSkill - SkillCount + 1, MinSkillIndex);
            skillIndex <= lastSkill; skillIndex++)
        {
            var id = ConfigManager.Table("hero").GetString($"{hero.GetString("id")}.sk{skillIndex}");
            if (id == "" || ConfigManager.GetConfig("skill_legion", id) is not { } skill
                || againstBoss && skill.GetInt("skill_type") != MonsterSkillType)
                continue;
            foreach (var (effect, _) in skill.GetSubJsonTree("effect") ?? JsonTree.Empty)
                if (!againstBoss || effect is "damage_monster" or "spd_monster")
                    yield return ($"{skill.GetInt("target_f")}_{effect}", skill.GetFloat("effect." + effect));
        }
    }

    public static List<(string Key, float Value)> Sum(IEnumerable<(string Key, float Value)> bonuses) =>
        [.. bonuses.GroupBy(bonus => bonus.Key)
            .Select(group => (group.Key, Value: MathF.Round(group.Sum(bonus => bonus.Value), 3)))
            .Where(sum => sum.Value != 0)];

    public static string FormatValue((string Key, float Value) bonus) =>
        $"[36A756]{(bonus.Value < 0 ? "" : "+")}{PropertyFormatMgr.FormatPropValue(bonus.Key, bonus.Value)}[-]";

    /// <summary>
    /// Returns icons with their tooltips: one for each soldier type that the hero's skills strengthen or, against a
    /// boss, one for damage and one for marching speed.
    /// </summary>
    public static IEnumerable<(string Icon, string Tip)> GetIcons(JsonTree hero, bool againstBoss) =>
        Sum(GetBonuses(hero, againstBoss))
            .GroupBy(bonus => againstBoss ? bonus.Key == "10_damage_monster" ? "icon_gongji" : "xingjunsudu"
                : s_typeIcons.ElementAtOrDefault(int.Parse(bonus.Key.Split('_')[0], CultureInfo.InvariantCulture) - 1))
            .Where(group => group.Key != null)
            .Select(group =>
                (group.Key!, string.Join('\n',
                    group.Select(bonus => $"{Localization.Get("buff_name_" + bonus.Key)} {FormatValue(bonus)}"))));
}
