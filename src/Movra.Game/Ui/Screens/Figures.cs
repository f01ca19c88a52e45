namespace Movra.Game;

/// <summary>Numbers and times as screens write them.</summary>
internal static class Figures
{
    public static string Grouped(long number) => number.ToString("N0", CultureInfo.InvariantCulture);

    /// <summary>Sets the thousands of a whole number apart and keeps its sign. Any other text stays as it is.</summary>
    public static string Grouped(string text) =>
        long.TryParse(text, CultureInfo.InvariantCulture, out var number)
            ? (text[0] == '+' ? "+" : "") + Grouped(number)
            : text;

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
