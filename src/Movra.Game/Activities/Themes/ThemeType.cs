namespace Movra.Game;

/// <summary>
/// The keys of a theme activity's shops, games and offers in "theme_data". All other keys belong to lists of tasks.
/// </summary>
internal static class ThemeType
{
    public const string TokenStore = "9", Specials = "10", SpecialEvents = "11", Jigsaw = "25", ParkStore = "26",
        Park = "27",
        LuckyDice = "28", Pairs = "29", Welfare = "30";
}
