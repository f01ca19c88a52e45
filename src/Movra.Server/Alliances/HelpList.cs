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

    /// <summary>The player's requests. Only members of an alliance have them.</summary>
    public JsonArray Requests => (JsonArray)(player.Data.GetOrAdd("group.help_list")[player.Uidk] ??= new JsonArray());

    /// <summary>The coins that he has earned today by helping others.</summary>
    public long CoinsToday => Math.Min(
        player.Tables["kelda_rule"].Long("help_coins_max"),
        player.Tally(Deed.Help, "", player.Today) * player.Tables["kelda_rule"].Long("help_coins"));

    /// <summary>
    /// Returns the running work of the given kind in a building: its record, and the name of the property that holds
    /// its end. Returns null if there is none.
    /// </summary>
    public (JsonObject Record, string End)? FindWork(int kind, string idu)
    {
        var (record, end) = kind switch
        {
            Building => (new Construction(player).QueueOf(idu)?.Entry, "time"),
            Research => (player.Buildings[idu] as JsonObject, "end_time"),
            Healing => (player.Buildings[idu] as JsonObject, "curetime"),
            _ => (null, ""),
        };
        return record != null && record.Long(end) > player.Now ? (record, end) : null;
    }

    /// <summary>Removes the requests whose work is over.</summary>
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
