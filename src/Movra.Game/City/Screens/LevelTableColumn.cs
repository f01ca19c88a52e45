namespace Movra.Game;

/// <summary>A column of the table that lists the benefits of each level of a building.</summary>
/// <param name="Label">The name of the objects in the column's cells.</param>
/// <param name="Key">The key of the value in a level's "effect_show", which is also the text key of the column's
/// title.</param>
/// <param name="Format">How the value is converted to text.</param>
/// <param name="Page">The page on which the column is shown, starting at 1.</param>
public sealed record LevelTableColumn(
    string Label, string Key, LevelTableFormat Format = LevelTableFormat.Text, int Page = 1)
{
    private const string Extra = "extra_effect";

    /// <summary>
    /// The key of the player's buff that increases the value. Only used with <see cref="LevelTableFormat.Buffed"/>.
    /// </summary>
    public string BuffKey { get; init; } = "";

    public string Title => Format == LevelTableFormat.Extra ? Extra : Key;

    /// <summary>
    /// The column's share of the table's width. Columns with long titles or whole sentences get more.
    /// </summary>
    public int WidthShare => Format == LevelTableFormat.Extra ? 10 : Localization.Get(Title).Length > 10 ? 7 : 5;

    /// <summary>Returns the text to show for a level, which may be empty.</summary>
    public string GetText(JsonTree level)
    {
        if (Format == LevelTableFormat.Extra)
            return Translate(level.GetString(Extra));
        if (level.GetSubJsonTree("effect_show") is not { } effects)
            return "0";
        return Format switch
        {
            LevelTableFormat.Integer => NumberFormat.Grouped(effects.GetInt(Key)),
            LevelTableFormat.Localized => Translate(effects.GetString(Key)),
            LevelTableFormat.Buffed => NumberFormat.Grouped(NumberFormat.ApplyBuff(effects.GetInt(Key), BuffKey)),
            LevelTableFormat.Production => NumberFormat.Grouped(
                NumberFormat.ApplyYieldBuffs(effects.GetInt(Key), level.GetString("effect.p_target"))),
            _ => NumberFormat.Grouped(effects.GetString(Key)),
        };
    }

    private static string Translate(string key) => key.Length > 0 ? Localization.Get(key) : "";
}
