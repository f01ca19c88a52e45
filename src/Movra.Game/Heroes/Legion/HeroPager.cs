namespace Movra.Game;

/// <summary>Steps through a list of heroes.</summary>
internal static class HeroPager
{
    /// <summary>As <see cref="Next"/>, and has the hero's screen follow.</summary>
    public static string Step(List<string> heroIds, string current, int step)
    {
        if (current.Length == 0 || heroIds.Count == 0)
            return current;
        GlobalManager.main_actor!.FireEvent(CommonEventName.Change_Hero, JsonTree.Create("step", step));
        return Next(heroIds, current, step);
    }

    /// <summary>The next hero, round at the ends; the same one without a list.</summary>
    public static string Next(List<string> heroIds, string current, int step)
    {
        var next = heroIds.IndexOf(current) + step;
        return heroIds.Count == 0 ? current
            : heroIds[next >= heroIds.Count ? 0 : next < 0 ? heroIds.Count - 1 : next];
    }
}
