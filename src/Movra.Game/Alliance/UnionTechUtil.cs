namespace Movra.Game;

/// <summary>Looks up the technologies of alliances.</summary>
public static class UnionTechUtil
{
    /// <summary>A technology at a level, from the first kind of technology that has it; null when there is none.</summary>
    public static JsonTree? GetTechItem(string techid, int lv) =>
        (ConfigManager.GetConfig("union_technology") ?? JsonTree.Empty).Values.OfType<JsonTree>()
            .Select(kind => kind.GetSubJsonTree(techid))
            .FirstOrDefault(tech => tech is not null)
            ?.GetSubJsonTree(lv.ToString(CultureInfo.InvariantCulture));
}
