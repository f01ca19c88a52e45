namespace Movra.Game;

/// <summary>
/// Creates the data with which a hero enters a battle. All battles and replays use this class, so that a hero's
/// upgrades count in all of them.
/// </summary>
public static class FighterData
{
    /// <summary>The parts of a hero's data that affect how he fights.</summary>
    public static readonly IReadOnlyList<string> Keys =
        ["id", "hero_pos", "lv", "star", "quality", "exp", "military_lv", "military", "guard_hero_effect", "skills"];

    /// <summary>Copies the parts of a hero's data that affect how he fights. Missing parts are left out.</summary>
    public static JsonTree FromRecord(JsonTree record)
    {
        var fighter = new JsonTree(Keys.Count);
        foreach (var trait in Keys)
            if (record.TryGetValue(trait, out var value) && value is not null)
                fighter[trait] = value;
        return fighter;
    }

    /// <summary>Creates a hero from the data that the server sends before a fight.</summary>
    public static JsonTree FromServer(JsonTree entry)
    {
        var fighter = FromRecord(entry);
        fighter["id"] = entry.GetString("heroid");
        fighter["lv"] = entry.GetInt("property.lv");
        fighter["quality"] = entry.GetInt("property.quality");
        return fighter;
    }
}
