namespace Movra.Game;

/// <summary>A column of the table that tells what each level of a building gives.</summary>
/// <param name="Label">The name of its cells.</param>
/// <param name="Key">The value's name among a level's effects.</param>
/// <param name="Format">How the value is shown.</param>
/// <param name="Page">Counted from 1.</param>
public sealed record DetailColumn(string Label, string Key, DetailFormat Format = DetailFormat.Text, int Page = 1)
{
    private const string Extra = "extra_effect";

    /// <summary>The buff that scales the value.</summary>
    public string Buff { get; init; } = "";

    public string Title => Format == DetailFormat.Extra ? Extra : Key;

    /// <summary>Its share of the table's width: long titles and whole sentences need more.</summary>
    public int Share => Format == DetailFormat.Extra ? 10 : Localization.Get(Title).Length > 10 ? 7 : 5;

    /// <summary>
    /// What a level's row says here; empty when it has nothing to say. Levels without any effects show zeros.
    /// </summary>
    public string Read(JsonTree level)
    {
        if (Format == DetailFormat.Extra)
            return Translate(level.GetString(Extra));
        if (level.GetSubJsonTree("effect_show") is not { } effects)
            return "0";
        return Format switch
        {
            DetailFormat.Integer => NumberFormat.Grouped(effects.GetInt(Key)),
            DetailFormat.Localized => Translate(effects.GetString(Key)),
            DetailFormat.Buffed => NumberFormat.Grouped(NumberFormat.Buffed(effects.GetInt(Key), Buff)),
            _ => NumberFormat.Grouped(effects.GetString(Key)),
        };
    }

    private static string Translate(string key) => key.Length > 0 ? Localization.Get(key) : "";
}
