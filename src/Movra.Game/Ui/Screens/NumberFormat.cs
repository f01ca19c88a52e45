namespace Movra.Game;

/// <summary>Formats numbers and times for screens.</summary>
internal static class NumberFormat
{
    public static string Grouped(long number) => number.ToString("N0", CultureInfo.InvariantCulture);

    /// <summary>
    /// Adds thousands separators to a whole number and keeps a plus sign. Returns any other text unchanged.
    /// </summary>
    public static string Grouped(string text) =>
        long.TryParse(text, CultureInfo.InvariantCulture, out var number)
            ? (text[0] == '+' ? "+" : "") + Grouped(number)
            : text;

    /// <summary>Returns a text such as "1,200/5,000".</summary>
    public static string Fraction(long part, long whole) => $"{Grouped(part)}/{Grouped(whole)}";

    /// <summary>Formats a value for a label. Whole numbers get thousands separators.</summary>
    public static string Format(object value) => value switch
    {
        int number => Grouped(number),
        long number => Grouped(number),
        _ => Convert.ToString(value, CultureInfo.InvariantCulture)!,
    };

    public static string Duration(int seconds) =>
        XCountdown.GetTimeString(XCountdown.GetModeBySeconds(seconds), seconds, "", "");

    /// <summary>Formats a fraction as a percentage; 1 is 100%.</summary>
    public static string Percent(float fraction) => (fraction * 100).ToString("G7", CultureInfo.InvariantCulture) + "%";

    /// <summary>Returns a value increased by one of the player's buffs, rounded to the nearest whole number.</summary>
    public static int ApplyBuff(int value, string buffKey) =>
        (int)MathF.Round((1 + GlobalManager.main_actor!.GetZubBuffController().GetBuffValue(buffKey)) * value);

    /// <summary>
    /// Returns the output or the capacity of a field or house, increased by the player's buffs for the resource.
    /// </summary>
    public static int ApplyYieldBuffs(float value, string resourceCode) =>
        (int)GlobalManager.main_actor!.GetZubBuffController()
            .GetBuildEffectValueWithBuff("p_speed", value, resourceCode, true);

    /// <summary>Returns a level as the key of a table row.</summary>
    public static string ToInvariant(int level) => level.ToString(CultureInfo.InvariantCulture);
}
