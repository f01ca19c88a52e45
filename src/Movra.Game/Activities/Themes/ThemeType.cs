namespace Movra.Game;

/// <summary>
/// The stores and games of a theme activity, by their keys in its "theme_data". The other keys are lists of tasks.
/// </summary>
internal static class ThemeType
{
    public const string TokenStore = "9", Specials = "10", SpecialEvents = "11", Jigsaw = "25", ParkStore = "26",
        Park = "27",
        LuckyDice = "28", Pairs = "29", Welfare = "30";
}
