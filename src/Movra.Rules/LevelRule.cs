namespace Movra.Rules;

public static class LevelRule
{
    /// <summary>The highest level that some experience reaches; 0 when there is none.</summary>
    /// <param name="levels">Each with the experience at which it begins.</param>
    public static int Reached(long exp, IEnumerable<(int Level, long Begin)> levels) =>
        levels.Where(level => level.Begin <= exp).Select(static level => level.Level).DefaultIfEmpty().Max();
}
