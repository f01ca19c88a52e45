using System.Text.Json.Nodes;

namespace Movra.Server;

// The data that clients need to calculate a hero's battles.
internal sealed partial record Hero
{
    /// <summary>Returns the data with which the hero fights in the campaign and the arena.</summary>
    /// <param name="position">The hero's position in his team.</param>
    public JsonObject GetFighterData(long position)
    {
        var fighter = new JsonObject
        {
            ["heroid"] = Id, ["hero_pos"] = position,
            ["property"] = new JsonObject { ["lv"] = Level, ["quality"] = Quality },
        };
        foreach (var field in (ReadOnlySpan<string>)["star", "exp", "military_lv", "military", "skills"])
            fighter[field] = Record[field]?.DeepClone();
        if (new Family(Player).GuardBonus(this) is { } bonus)
            fighter["guard_hero_effect"] = bonus.DeepClone();
        return fighter;
    }
}
