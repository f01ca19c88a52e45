namespace Movra.Game;

/// <summary>Formats the values of properties and buffs as text.</summary>
public static partial class PropertyFormatMgr
{
    private const string Percent = "percent";
    private const string WholeNumber = "int";

    /// <summary>
    /// Whether a buff's value is a fraction that is displayed as a percentage, such as 0.25 for 25 %.
    /// </summary>
    public static bool IsPercentage(string propName) =>
        ConfigManager.GetConfig("kelda_buff_type", propName)?.GetInt("percentage") == 1;

    /// <param name="formatMode">"int", "float", "percent", "second" or a .NET number format.</param>
    public static string FormatPropValue(float value, string formatMode) => formatMode switch
    {
        WholeNumber => FormatNumber(value, "F0"),
        "float" => FormatNumber(value, "F2"),
        Percent => FormatNumber(value * 100, "F2") + "%",
        "second" => FormatNumber(value, "F1") + "s",
        _ => FormatNumber(value, formatMode),
    };

    /// <param name="first_use_zub_fm">Whether to use the format for buffs even if the property has a format of its
    /// own.</param>
    /// <param name="lessThanOneToInt">Whether to round values below 1 to whole numbers instead of displaying them as
    /// percentages.</param>
    public static string FormatPropValue(string propName, float value, bool first_use_zub_fm = false,
        bool lessThanOneToInt = false) =>
            FormatPropValue(propName, value, false, first_use_zub_fm, lessThanOneToInt);

    /// <param name="isGrowProp">Whether the value is the increase per level.</param>
    public static string FormatPropValue(string propName, float value, bool isGrowProp, bool first_use_zub_fm,
        bool lessThanOneToInt) =>
            !first_use_zub_fm && FormatOf(propName, isGrowProp) is { } mode
                ? FormatPropValue(value, mode)
                : FormatZubPropValue(propName, value, lessThanOneToInt);

    public static string FormatZubPropValue(string propName, float value, bool lessThanOneToInt = false) =>
        FormatZubPropValue(value, IsPercentage(propName) ? Percent : WholeNumber, lessThanOneToInt);

    public static string FormatZubPropValue(float value, string formatMode, bool lessThanOneToInt = false) =>
        FormatPropValue(value,
            formatMode == WholeNumber && value is >= 0 and < 1 && !lessThanOneToInt ? Percent : formatMode);

    /// <summary>
    /// Whether a value is too small to be displayed: below 1 for whole numbers, below 0.001 for others.
    /// </summary>
    public static bool IsValueTooSmall(string propName, bool isGrowProp, float value) =>
        value * (FormatOf(propName, isGrowProp) == WholeNumber ? 1 : 1000) < 1;

    /// <summary>Formats the bonus of a crystal or of an alliance technology as a percentage.</summary>
    public static string GetUnionProperty(float val) => FormatPropValue(val, Percent);

    private static JsonTree? RowOf(string propName) => ConfigManager.GetConfig("property_desc", propName);

    private static string? FormatOf(string propName, bool isGrowProp) =>
        RowOf(propName)?.GetString(isGrowProp ? "grow_display_format" : "display_format");

    private static string FormatNumber(float value, string format) =>
        value.ToString(format, CultureInfo.InvariantCulture);
}
