namespace Movra.Game;

// Determines which properties are displayed, and converts their points to rates.
public static partial class PropertyFormatMgr
{
    private const string Haste = "attack_speed";
    private const string NoRateMessage = " prop no support show rate";

    public static bool IsShowProp(string propName, bool isGrowProp) =>
        RowOf(propName)?.GetBool(isGrowProp ? "grow_hide" : "hide") == false;

    public static bool IsArtifactShowProp(string propName, bool isGrowProp) =>
        propName != Haste && IsShowProp(propName, isGrowProp);

    public static bool IsShowDetail(string type) =>
        RowOf(type) is { } row && (row.GetFloat("combat_power_conversion") != 0 || type == Haste);

    public static void SortPropNameList(List<string>? names) =>
        names?.Sort(static (a, b) => SortOrderOf(a).CompareTo(SortOrderOf(b)));

    /// <summary>
    /// Returns the rate of a property as text, or an empty string if none is displayed for this property. The rate of
    /// the attack speed is the number of seconds between two attacks.
    /// </summary>
    public static string GetPropRate(string propName, float val, int level)
    {
        if (RowOf(propName) is not { } row || !row.GetBool("is_show_prop_rate"))
            return "";
        if ((propName == Haste
            ? DamageObject.GetAttackSpeed(val)
            : DamageObject.Rates.CalculateRate(propName, val, level)) is { } rate)
            return FormatPropValue(rate, row.GetString("prop_rate_display_format"));
        GlobalManager.LogException(new ArgumentException("this" + NoRateMessage));
        return "";
    }

    /// <summary>
    /// Returns the rate that a property's points are worth. A property that counters another one uses the same formula
    /// as that one.
    /// </summary>
    public static float GetPropRateByFloat(string propName, float val, int level)
    {
        if (DamageObject.Rates.CalculateRate(propName, val, level) is { } rate)
            return rate;
        GlobalManager.LogException(new ArgumentException(propName + NoRateMessage));
        return 0;
    }

    private static int SortOrderOf(string name) => RowOf(name)?.GetInt("sort") ?? int.MaxValue;
}
