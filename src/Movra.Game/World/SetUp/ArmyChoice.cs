namespace Movra.Game;

/// <summary>
/// Calculates how many soldiers of each kind join a march. Fills the march in the order in which the kinds are listed.
/// </summary>
public static class ArmyChoice
{
    /// <summary>Returns the weight of one unit of a resource.</summary>
    public static int WeightOf(string resource) =>
        Math.Max(1, ConfigManager.Table("item").GetInt(resource + ".item_weight"));

    /// <summary>
    /// Calculates the distance to a march target on the old world map. On the new map, the server sends the distance.
    /// </summary>
    public static int Distance(int x, int y, JsonTree target) =>
        (int)double.Hypot(x - target.GetInt("x"), Math.Floor((y - target.GetInt("y")) * 0.5));

    /// <summary>Chooses as many soldiers as fit in the march, but no more than the work requires.</summary>
    /// <param name="kinds">For each kind, the available number and the amount of work that one soldier does.</param>
    /// <param name="work">The total amount of work; null for no limit.</param>
    public static List<int> ChooseAutomatically(
        IEnumerable<(int Available, float WorkPerSoldier)> kinds, int max, int? work)
    {
        var counts = new List<int>();
        foreach (var (available, workPerSoldier) in kinds)
        {
            var count = Math.Min(available, max);
            if (work is { } workLeft)
            {
                count = (int)Math.Clamp(MathF.Ceiling(workLeft / workPerSoldier), 0, count);
                work = workLeft - (int)MathF.Round(count * workPerSoldier);
            }
            counts.Add(count);
            max -= count;
        }
        return counts;
    }

    /// <summary>Chooses the soldiers of a preset, as far as they are available and fit in the march.</summary>
    /// <param name="isMissingSoldiers">True if the player has too few soldiers at home for the preset; false if only
    /// the march is too small. If both are the case, the last kind of soldier with a shortage decides.</param>
    public static List<int> ChoosePreset(List<(string Id, int Available)> kinds, JsonTree preset, int max,
        out bool isMissingSoldiers)
    {
        var counts = new List<int>();
        bool? isMissing = null;
        foreach (var (id, available) in kinds)
        {
            var usable = Math.Min(available, preset.GetInt(id));
            isMissing = max < usable ? false : preset.GetInt(id) > available ? true : isMissing;
            counts.Add(Math.Min(max, usable));
            max -= counts[^1];
        }
        isMissingSoldiers = isMissing
            ?? preset.Keys.Any(id => preset.GetInt(id) > 0 && !kinds.Exists(kind => kind.Id == id));
        return counts;
    }
}
