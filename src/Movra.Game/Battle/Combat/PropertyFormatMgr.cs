namespace Movra.Game;

/// <summary>Formats the values of properties and buffs as text.</summary>
public static partial class PropertyFormatMgr
{
    private const string Percent = "percent";
    private const string Whole = "int";

    /// <summary>Whether a buff's value is a fraction, such as 0.25 for 25 %.</summary>
    public static bool IsPercentage(string propName) =>
        ConfigManager.GetConfig("kelda_buff_type", propName)?.GetInt("percentage") == 1;

    /// <param name="formatMode">"int", "float", "percent", "second" or a pattern for numbers.</param>
    public static string FormatPropValue(float value, string formatMode) => formatMode switch
    {
        Whole => Fixed(value, "F0"),
        "float" => Fixed(value, "F2"),
        Percent => Fixed(value * 100, "F2") + "%",
        "second" => Fixed(value, "F1") + "s",
        _ => Fixed(value, formatMode),
    };

    /// <param name="first_use_zub_fm">Uses the format for buffs, even if the property has a format of its own.</param>
    /// <param name="lessThanOneToInt">Whether values below 1 are rounded to whole numbers. Otherwise they are shown as
    /// percentages.</param>
    public static string FormatPropValue(string propName, float value, bool first_use_zub_fm = false,
        bool lessThanOneToInt = false) =>
            FormatPropValue(propName, value, false, first_use_zub_fm, lessThanOneToInt);

    /// <param name="isGrowProp">Whether the value is the increase for each level.</param>
    public static string FormatPropValue(string propName, float value, bool isGrowProp, bool first_use_zub_fm,
        bool lessThanOneToInt) =>
            !first_use_zub_fm && FormatOf(propName, isGrowProp) is { } mode
                ? FormatPropValue(value, mode)
                : FormatZubPropValue(propName, value, lessThanOneToInt);

    public static string FormatZubPropValue(string propName, float value, bool lessThanOneToInt = false) =>
        FormatZubPropValue(value, IsPercentage(propName) ? Percent : Whole, lessThanOneToInt);

    public static string FormatZubPropValue(float value, string formatMode, bool lessThanOneToInt = false) =>
        FormatPropValue(value,
            formatMode == Whole && value is >= 0 and < 1 && !lessThanOneToInt ? Percent : formatMode);

    /// <summary>Whether a value is so small that it would be shown as 0.</summary>
    public static bool IsValueTooSmall(string propName, bool isGrowProp, float value) =>
        value * (FormatOf(propName, isGrowProp) == Whole ? 1 : 1000) < 1;

    /// <summary>Formats the bonus of a crystal or of an alliance technology.</summary>
    public static string GetUnionProperty(float val) => FormatPropValue(val, Percent);

    private static JsonTree? RowOf(string propName) => ConfigManager.GetConfig("property_desc", propName);

    private static string? FormatOf(string propName, bool isGrowProp) =>
        RowOf(propName)?.GetString(isGrowProp ? "grow_display_format" : "display_format");

    private static string Fixed(float value, string format) => value.ToString(format, CultureInfo.InvariantCulture);
}
