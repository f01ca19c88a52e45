namespace Movra.Game;

/// <summary>Shares of soldiers for a march. Kinds are served in the order in which they are given.</summary>
public static class ArmyChoice
{
    /// <summary>What one unit of a resource weighs.</summary>
    public static int WeightOf(string resource) =>
        Math.Max(1, ConfigManager.Table("item").GetInt(resource + ".item_weight"));

    /// <summary>Where the server tells none.</summary>
    public static int Distance(int x, int y, JsonTree target) =>
        (int)double.Hypot(x - target.GetInt("x"), Math.Floor((y - target.GetInt("y")) * 0.5));

    /// <summary>As many as fit in the march, but no more than the work needs.</summary>
    /// <param name="kinds">How many there are of each, and how much of the work one of them does.</param>
    /// <param name="work">Null when there is no end to it.</param>
    public static List<int> Quick(IEnumerable<(int Available, float Does)> kinds, int max, int? work)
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

    /// <summary>What a preset asks for, as far as it can be had.</summary>
    /// <param name="isShort">The player is to hear that soldiers of the preset are missing.</param>
    public static List<int> Preset(List<(string Id, int Available)> kinds, JsonTree preset, int max, out bool isShort)
    {
        var counts = new List<int>();
        bool? lacked = null;
        foreach (var (id, available) in kinds)
        {
            var there = Math.Min(available, preset.GetInt(id));
            lacked = max < there ? false : preset.GetInt(id) > available ? true : lacked;
            counts.Add(Math.Min(max, there));
            max -= counts[^1];
        }
        isShort = lacked ?? preset.Keys.Any(id => preset.GetInt(id) > 0 && !kinds.Exists(kind => kind.Id == id));
        return counts;
    }
}
