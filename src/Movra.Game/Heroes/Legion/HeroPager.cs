namespace Movra.Game;

/// <summary>Finds the previous and next hero in a list.</summary>
internal static class HeroPager
{
    /// <summary>
    /// Returns the same hero as <see cref="Next"/>, and tells the hero's screen to switch by the same number of
    /// positions.
    /// </summary>
    public static string ChangeHero(List<string> heroIds, string current, int step)
    {
        if (current.Length == 0 || heroIds.Count == 0)
            return current;
        GlobalManager.main_actor!.FireEvent(CommonEventName.Change_Hero, JsonTree.Create("step", step));
        return Next(heroIds, current, step);
    }

    /// <summary>
    /// Returns the hero that is <paramref name="step"/> positions further in the list, which wraps around at its ends.
    /// Returns the current hero if the list is empty.
    /// </summary>
    public static string Next(List<string> heroIds, string current, int step)
    {
        var next = heroIds.IndexOf(current) + step;
        return heroIds.Count == 0 ? current
            : heroIds[next >= heroIds.Count ? 0 : next < 0 ? heroIds.Count - 1 : next];
    }
}
