using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>What a member has asked his alliance to help with.</summary>
internal sealed class HelpList(Player player)
{
    public const int Building = 1;
    public const int Research = 2;
    /// <summary>Only seeded lords ask for it.</summary>
    public const int Promotion = 3;
    public const int Healing = 4;

    /// <summary>For members of an alliance only.</summary>
    public JsonArray Requests => (JsonArray)(player.Data.GetOrAdd("group.help_list")[player.Uidk] ??= new JsonArray());

    /// <summary>The coins that he has earned today by helping others.</summary>
    public long CoinsToday => Math.Min(
        player.Tables["kelda_rule"].Long("help_coins_max"),
        player.Tally(Deed.Help, "", player.Today) * player.Tables["kelda_rule"].Long("help_coins"));

    /// <summary>
    /// The record of running work that a kind of help is for, and its member that holds the end; null when none runs.
    /// </summary>
    public (JsonObject Record, string End)? WorkOf(int kind, string idu)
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

    /// <summary>Forgets the requests whose work is over.</summary>
    public void CatchUp()
    {
        if (!player.HasAlliance)
            return;
        var over = Requests.Where(help =>
            WorkOf(help.Int("type"), help.Text("idu")) is not { } work || work.Record.Int("help") != 1)
            .ToList();
        foreach (var help in over)
            Requests.Remove(help);
        // Allies who could still have helped are offered it no longer.
        if (over.Exists(static help => help.Int("current") < help.Int("max")))
            player.Alliance!.TipHelp();
    }
}
