namespace Movra.Game;

/// <summary>A buff from a table, with methods that describe its effects as text.</summary>
public readonly struct ZubBuffData
{
    public ZubBuffData(JsonTree buff_json)
    {
        (Judge, type_num, target_f) =
            (buff_json.GetInt("judge"), buff_json.GetInt("type_num"), buff_json.GetInt("target_f"));
        Effect = buff_json.GetSubJsonTree("effect");
        if (Effect is null)
            GlobalManager.LogException(new InvalidDataException("Effect == null"), buff_json);
    }

    /// <summary>
    /// Determines the sign that is shown before the values: "+" if above 0, "-" if below 0, none if 0.
    /// </summary>
    public int Judge { get; }

    /// <summary>The buff's type from the table. It has no effect on the texts.</summary>
    public int type_num { get; }

    /// <summary>
    /// The number of the group that the buff applies to, such as a kind of soldier. The text key of an effect's name
    /// contains this number.
    /// </summary>
    public int target_f { get; }

    public JsonTree? Effect { get; }

    /// <param name="format">A format string in which {0} is the effect's name and {1} its value.</param>
    public static string GetLocalizationEffectStr(
        string format, string key, float value, int judge, int type_num, int target_f, bool with_symbol)
    {
        var sign = !with_symbol || judge == 0 ? "" : judge > 0 ? "+" : "-";
        return string.Format(CultureInfo.InvariantCulture, format,
            Localization.Get($"buff_name_{target_f}_{key}"),
            sign + PropertyFormatMgr.FormatPropValue(key, value, true, false));
    }

    /// <summary>Returns the texts of all effects, joined without separators.</summary>
    public string GetLocalizationFormat(string format)
    {
        var text = "";
        foreach (var (key, _) in Effect ?? JsonTree.Empty)
            text += GetLocalizationEffectStr(format, key, Effect!.GetFloat(key), Judge, type_num, target_f, true);
        return text;
    }
}
