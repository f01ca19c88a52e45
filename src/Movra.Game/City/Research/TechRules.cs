namespace Movra.Game;

/// <summary>Reads the tables of technologies and talents for their screens.</summary>
internal static class TechRules
{
    public const string LevelsPath = "techView.tech";

    public static JsonTree Table => ConfigManager.GetConfig("kelda_technology") ?? JsonTree.Empty;

    public static JsonTree? Level(this JsonTree levels, int level) => levels.GetSubJsonTree($"{level}");

    /// <summary>Returns the entries of a price or of a list of prerequisites.</summary>
    public static IEnumerable<(string Id, int Amount)> GetAmounts(this JsonTree? row, string column) =>
        row?.GetSubJsonTree(column) is { } needs ? needs.GetKeys().Select(id => (id, needs.GetInt(id))) : [];

    public static string NameOf(string techId) => Localization.Get(ZubCityController.FindTechName(techId));

    /// <summary>
    /// Returns the description of what a level of a technology does, with the amount if the row contains one.
    /// </summary>
    public static string DescribeEffect(JsonTree? row)
    {
        var words = Localization.Get(row?.GetString("tips_key") ?? "word_notHaveing");
        if (row?.GetSubJsonTree("effect") is not { } effects || effects.GetKeys() is not [var buff, ..])
            return words;
        var isPercentage = ConfigManager.GetConfig("kelda_buff_type", buff)?.GetInt("percentage") != 0;
        return $"{words} [36A756]+{(isPercentage ? FormatPercent(effects.GetFloat(buff)) : effects.GetInt(buff))}[-]";
    }

    /// <summary>Formats a fraction as a percentage with up to two decimals.</summary>
    public static string FormatPercent(float share) =>
        Math.Round((decimal)(share * 100), 2).ToString("0.##", CultureInfo.InvariantCulture) + "%";
}
