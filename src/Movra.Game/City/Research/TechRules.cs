namespace Movra.Game;

/// <summary>What the screens of research and talents read from the rows of their tables.</summary>
internal static class TechRules
{
    public const string LevelsPath = "techView.tech";

    public static JsonTree Table => ConfigManager.GetConfig("kelda_technology") ?? JsonTree.Empty;

    public static JsonTree? Level(this JsonTree levels, int level) => levels.GetSubJsonTree($"{level}");

    /// <summary>The members of a price or of a list of prerequisites.</summary>
    public static IEnumerable<(string Id, int Amount)> Needs(this JsonTree? row, string column) =>
        row?.GetSubJsonTree(column) is { } needs ? needs.GetKeys().Select(id => (id, needs.GetInt(id))) : [];

    public static string NameOf(string techId) => Localization.Get(ZubCityController.FindTechName(techId));

    /// <summary>What a level of a technology does, and by how much where its row tells.</summary>
    public static string EffectOf(JsonTree? row)
    {
        var words = Localization.Get(row?.GetString("tips_key") ?? "word_notHaveing");
        if (row?.GetSubJsonTree("effect") is not { } effects || effects.GetKeys() is not [var buff, ..])
            return words;
        var isShare = ConfigManager.GetConfig("kelda_buff_type", buff)?.GetInt("percentage") != 0;
        return $"{words} [36A756]+{(isShare ? Percent(effects.GetFloat(buff)) : effects.GetInt(buff))}[-]";
    }

    /// <summary>A share with up to two decimals.</summary>
    public static string Percent(float share) =>
        Math.Round((decimal)(share * 100), 2).ToString("0.##", CultureInfo.InvariantCulture) + "%";
}
