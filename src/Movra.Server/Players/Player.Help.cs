using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>What the player has asked his alliance to help with.</summary>
internal sealed partial class Player
{
    public const int HelpBuilding = 1;
    public const int HelpResearch = 2;
    /// <summary>Only seeded lords ask for it.</summary>
    public const int HelpPromotion = 3;
    public const int HelpHealing = 4;

    /// <summary>For members of an alliance only.</summary>
    public JsonArray HelpList => (JsonArray)(Data.Need("group.help_list")[Uidk] ??= new JsonArray());

    /// <summary>The record of running work that a kind of help is for, and its member that holds the end; null when none runs.</summary>
    public (JsonObject Record, string End)? WorkToHelp(int kind, string idu)
    {
        var (record, end) = kind switch
        {
            HelpBuilding => (QueueOf(idu)?.Entry, "time"),
            HelpResearch => (Buildings[idu] as JsonObject, "end_time"),
            HelpHealing => (Buildings[idu] as JsonObject, "curetime"),
            _ => (null, ""),
        };
        return record != null && record.Number(end) > _now ? (record, end) : null;
    }

    private void ForgetOldHelp()
    {
        if (!HasAlliance)
            return;
        var over = HelpList.Where(help => WorkToHelp(help.Int("type"), help.Text("idu")) is not { } work || work.Record.Int("help") != 1)
            .ToList();
        foreach (var help in over)
            HelpList.Remove(help);
        // Allies who could still have helped are offered it no longer.
        if (over.Exists(static help => help.Int("current") < help.Int("max")))
            Alliance!.TipHelp();
    }
}
