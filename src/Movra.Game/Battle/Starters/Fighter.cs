namespace Movra.Game;

/// <summary>
/// A hero on his way into a battle. Every way leads through here, replays included, so that what his owner gave him
/// counts in all of them.
/// </summary>
public static class Fighter
{
    /// <summary>What of his record decides how he fights.</summary>
    public static readonly IReadOnlyList<string> Traits =
        ["id", "hero_pos", "lv", "star", "quality", "exp", "military_lv", "military", "guard_hero_effect", "skills"];

    /// <summary>His record without the rest; what he lacks is left out.</summary>
    public static JsonTree Of(JsonTree record)
    {
        var fighter = new JsonTree(Traits.Count);
        foreach (var trait in Traits)
            if (record.TryGetValue(trait, out var value) && value is not null)
                fighter[trait] = value;
        return fighter;
    }

    /// <summary>As the server tells of him before a fight.</summary>
    public static JsonTree Told(JsonTree entry)
    {
        var fighter = Of(entry);
        fighter["id"] = entry.GetString("heroid");
        fighter["lv"] = entry.GetInt("property.lv");
        fighter["quality"] = entry.GetInt("property.quality");
        return fighter;
    }
}
