using System.Text.Json.Nodes;

namespace Movra.Server;

// Battles: the data that clients need to calculate a hero's battles.
internal sealed partial record Hero
{
    /// <summary>Returns the hero's data as a member of a team, which is the same for all kinds of battles.</summary>
    public JsonObject Fighter(long position)
    {
        var fighter = new JsonObject
        {
            ["heroid"] = Id, ["hero_pos"] = position,
            ["property"] = new JsonObject { ["lv"] = Level, ["quality"] = Quality },
        };
        foreach (var trait in (ReadOnlySpan<string>)["star", "exp", "military_lv", "military", "skills"])
            fighter[trait] = Record[trait]?.DeepClone();
        if (new Family(Player).GuardBonus(this) is { } bonus)
            fighter["guard_hero_effect"] = bonus.DeepClone();
        return fighter;
    }
}
