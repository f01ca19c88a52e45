namespace Movra.Server;

/// <summary>
/// Determines when NPCs act: shortly after a player has done something that concerns them, and on their own only while
/// a player is connected.
/// </summary>
internal sealed class NpcActivities : Feature
{
    private const long IntervalSeconds = 300;

    private static readonly Func<Player, bool>[] s_activities =
        [.. AttributedMethods.Find<NpcActivityAttribute, Func<Player, bool>>()
            .OrderBy(activity => activity.Key, StringComparer.Ordinal)
            .Select(activity => activity.Value)];

    /// <summary>Schedules an NPC's reaction to what a player did, for 5 to 60 seconds from now.</summary>
    /// <param name="kind">The name of a <see cref="ScheduledAttribute"/> method, which is called with the key.</param>
    public static void ScheduleReaction(Transaction tx, string kind, object key) =>
        tx.Scheduler.Schedule(kind, key, tx.Now + tx.Random.Next(5, 61));

    /// <summary>
    /// Picks a random NPC who meets an SQL condition on the table "lords"; null if there is none. The values replace
    /// @0, @1, ... in the condition.
    /// </summary>
    public static LordSummary? PickNpc(Transaction tx, string condition, params object?[] values) =>
        tx.Sql.Column<long>($"SELECT id FROM lords WHERE id >= {Lords.FirstNpcId} AND ({condition})",
            values) is { Count: > 0 } ids
            ? tx.Lords.Find(tx.Random.Pick(ids))
            : null;

    public override void OnConnected(Player player) =>
        player.Tx.Scheduler.Schedule(nameof(NextHabit), player.Id, player.Now + IntervalSeconds);

    [Scheduled]
    private static void NextHabit(Transaction tx, string id)
    {
        if (!tx.Services.Options.HasNpcActivity || !tx.Services.Sockets.IsConnected(Player.IdOf(id)))
            return;
        var player = tx.GetPlayer(Player.IdOf(id));
        for (var attempt = 0; attempt < s_activities.Length; attempt++)
        {
            var index = player.ServerData.Int("habit") % s_activities.Length;
            player.ServerData["habit"] = index + 1;
            if (s_activities[index](player))
                break;
        }
        // Uses the clock instead of the transaction's time, so that activities missed while the computer slept aren't
        // made up for.
        tx.Scheduler.Schedule(nameof(NextHabit), id,
            tx.Services.Clock.GetUtcNow().ToUnixTimeSeconds() + IntervalSeconds);
    }
}
