namespace Movra.Game;

/// <summary>Steps through a list of heroes, and has the hero's screen follow.</summary>
internal static class HeroPager
{
    /// <returns>The next hero, round at the ends; the same one without a list.</returns>
    public static string Step(List<string> heroIds, string current, int step)
    {
        if (current.Length == 0 || heroIds.Count == 0)
            return current;
        GlobalManager.main_actor!.FireEvent(CommonEventName.Change_Hero, JsonTree.Create("step", step));
        var next = heroIds.IndexOf(current) + step;
        return heroIds[next >= heroIds.Count ? 0 : next < 0 ? heroIds.Count - 1 : next];
    }
}
