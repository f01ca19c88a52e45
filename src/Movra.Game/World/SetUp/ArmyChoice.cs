namespace Movra.Game;

/// <summary>
/// Calculates how many soldiers of each kind join a march. Kinds that are listed first take the available room first.
/// </summary>
public static class ArmyChoice
{
    /// <summary>Returns the weight of one unit of a resource.</summary>
    public static int WeightOf(string resource) =>
        Math.Max(1, ConfigManager.Table("item").GetInt(resource + ".item_weight"));

    /// <summary>Calculates the distance to a march target on the old map, where the server doesn't send it.</summary>
    public static int Distance(int x, int y, JsonTree target) =>
        (int)double.Hypot(x - target.GetInt("x"), Math.Floor((y - target.GetInt("y")) * 0.5));

    /// <summary>Chooses as many soldiers as fit in the march, but no more than the work needs.</summary>
    /// <param name="kinds">For each kind, the available number and the amount of work that one soldier does.</param>
    /// <param name="work">The total amount of work; null for no limit.</param>
    public static List<int> ChooseAutomatically(IEnumerable<(int Available, float Does)> kinds, int max, int? work)
    {
        var counts = new List<int>();
        foreach (var (available, does) in kinds)
        {
            var count = Math.Min(available, max);
            if (work is { } left)
            {
                count = (int)Math.Clamp(MathF.Ceiling(left / does), 0, count);
                work = left - (int)MathF.Round(count * does);
            }
            counts.Add(count);
            max -= count;
        }
        return counts;
    }

    /// <summary>Chooses the soldiers of a preset, as far as they are available and fit in the march.</summary>
    /// <param name="isShort">Whether to tell the player that soldiers of the preset are missing.</param>
    public static List<int> ChoosePreset(List<(string Id, int Available)> kinds, JsonTree preset, int max,
        out bool isShort)
    {
        var counts = new List<int>();
        bool? isLacking = null;
        foreach (var (id, available) in kinds)
        {
            var usable = Math.Min(available, preset.GetInt(id));
            isLacking = max < usable ? false : preset.GetInt(id) > available ? true : isLacking;
            counts.Add(Math.Min(max, usable));
            max -= counts[^1];
        }
        isShort = isLacking ?? preset.Keys.Any(id => preset.GetInt(id) > 0 && !kinds.Exists(kind => kind.Id == id));
        return counts;
    }
}
