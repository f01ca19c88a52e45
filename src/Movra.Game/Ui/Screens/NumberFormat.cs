namespace Movra.Game;

/// <summary>Numbers and times as screens write them.</summary>
internal static class NumberFormat
{
    public static string Grouped(long number) => number.ToString("N0", CultureInfo.InvariantCulture);

    /// <summary>Sets the thousands of a whole number apart and keeps its sign. Any other text stays as it is.</summary>
    public static string Grouped(string text) =>
        long.TryParse(text, CultureInfo.InvariantCulture, out var number)
            ? (text[0] == '+' ? "+" : "") + Grouped(number)
            : text;

    /// <summary>"1,200/5,000".</summary>
    public static string Fraction(long part, long whole) => $"{Grouped(part)}/{Grouped(whole)}";

    /// <summary>What a label shows of a value.</summary>
    public static string Text(object value) => value switch
    {
        int number => Grouped(number),
        long number => Grouped(number),
        _ => Convert.ToString(value, CultureInfo.InvariantCulture)!,
    };

    public static string Duration(int seconds) =>
        XCountdown.GetTimeString(XCountdown.GetModeBySeconds(seconds), seconds, "", "");

    /// <summary>A share, 1 being all.</summary>
    public static string Percent(float share) => (share * 100).ToString("G7", CultureInfo.InvariantCulture) + "%";

    /// <summary>A value raised by a lasting buff of the player; halves go to the even neighbour.</summary>
    public static int Buffed(int value, string buff) =>
        (int)MathF.Round((1 + GlobalManager.main_actor!.GetZubBuffController().GetBuffValue(buff)) * value);

    /// <summary>A level as its table names it.</summary>
    public static string Key(int level) => level.ToString(CultureInfo.InvariantCulture);
}
