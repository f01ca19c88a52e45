namespace Movra.Game;

/// <summary>Reads the tables of technologies and talents for their screens.</summary>
internal static class TechRules
{
    public const string LevelsPath = "techView.tech";

    public static JsonTree Table => ConfigManager.GetConfig("kelda_technology") ?? JsonTree.Empty;

    public static JsonTree? Level(this JsonTree levels, int level) => levels.GetSubJsonTree($"{level}");

    /// <summary>Returns the ids and amounts in a column, such as the price of a level or its prerequisites.</summary>
    public static IEnumerable<(string Id, int Amount)> GetAmounts(this JsonTree? row, string column) =>
        row?.GetSubJsonTree(column) is { } amounts ? amounts.GetKeys().Select(id => (id, amounts.GetInt(id))) : [];

    public static string NameOf(string techId) => Localization.Get(ZubCityController.FindTechName(techId));

    /// <summary>
    /// Returns the text that describes a level of a technology, with the size of its effect if the row has one.
    /// </summary>
    public static string DescribeEffect(JsonTree? row)
    {
        var text = Localization.Get(row?.GetString("tips_key") ?? "word_notHaveing");
        if (row?.GetSubJsonTree("effect") is not { } effects || effects.GetKeys() is not [var buff, ..])
            return text;
        var isPercentage = ConfigManager.GetConfig("kelda_buff_type", buff)?.GetInt("percentage") != 0;
        return $"{text} [36A756]+{(isPercentage ? FormatPercent(effects.GetFloat(buff)) : effects.GetInt(buff))}[-]";
    }

    /// <summary>Formats a fraction as a percentage with up to two decimals.</summary>
    public static string FormatPercent(float fraction) =>
        Math.Round((decimal)(fraction * 100), 2).ToString("0.##", CultureInfo.InvariantCulture) + "%";
}
