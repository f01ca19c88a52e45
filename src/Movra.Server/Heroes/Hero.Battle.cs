using System.Text.Json.Nodes;

namespace Movra.Server;

// What clients need to know about a hero in the battles that they fight.
internal sealed partial record Hero
{
    /// <summary>Returns the hero's part of a team, which is the same for all kinds of battles.</summary>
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
