namespace Movra.Rules;

public static class LevelRule
{
    /// <summary>
    /// Returns the highest level that can be reached with the given experience, or 0 if it isn't enough for any level.
    /// </summary>
    /// <param name="levels">The levels, each with the experience at which it begins.</param>
    public static int LevelAt(long exp, IEnumerable<(int Level, long Begin)> levels) =>
        levels.Where(level => level.Begin <= exp).Select(static level => level.Level).DefaultIfEmpty().Max();
}
