using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>A member's requests for help from his alliance.</summary>
internal sealed class HelpList(Player player)
{
    public const int Building = 1;
    public const int Research = 2;
    /// <summary>Only NPC lords ask for help with promotions.</summary>
    public const int Promotion = 3;
    public const int Healing = 4;

    /// <summary>
    /// The player's requests. Don't read them if he has no alliance, because that would create an alliance record
    /// ("group") in his data.
    /// </summary>
    public JsonArray Requests => (JsonArray)(player.Data.GetOrAdd("group.help_list")[player.Uidk] ??= new JsonArray());

    /// <summary>The coins that the player has earned today by helping others.</summary>
    public long CoinsToday => Math.Min(
        player.Tables["kelda_rule"].Long("help_coins_max"),
        player.GetTally(Deed.Help, "", player.Today) * player.Tables["kelda_rule"].Long("help_coins"));

    /// <summary>
    /// Returns the running work of the given kind in a building: its record, and the key of its end time in the record.
    /// Returns null if there is none.
    /// </summary>
    public (JsonObject Record, string EndKey)? FindWork(int kind, string slotId)
    {
        var (record, endKey) = kind switch
        {
            Building => (new Construction(player).QueueOf(slotId)?.Entry, "time"),
            Research => (player.Buildings[slotId] as JsonObject, "end_time"),
            Healing => (player.Buildings[slotId] as JsonObject, "curetime"),
            _ => (null, ""),
        };
        return record != null && record.Long(endKey) > player.Now ? (record, endKey) : null;
    }

    /// <summary>Removes the requests whose work is over, even if new work has begun in the same building.</summary>
    public void CatchUp()
    {
        if (!player.HasAlliance)
            return;
        var finished = Requests.Where(help =>
            FindWork(help.Int("type"), help.Text("idu")) is not { } work || work.Record.Int("help") != 1)
            .ToList();
        foreach (var help in finished)
            Requests.Remove(help);
        // Updates the badges of allies who could still have helped.
        if (finished.Exists(static help => help.Int("current") < help.Int("max")))
            player.Alliance!.PushHelpBadge();
    }
}
