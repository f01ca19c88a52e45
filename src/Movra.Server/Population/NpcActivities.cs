namespace Movra.Server;

/// <summary>
/// When seeded lords act: a little after a player has turned to them, and by themselves only while he is there.
/// </summary>
internal sealed class NpcActivities : Feature
{
    private const long Pause = 300;

    private static readonly Func<Player, bool>[] s_habits =
        [.. AttributedMethods.Find<NpcActivityAttribute, Func<Player, bool>>().OrderBy(habit => habit.Key, StringComparer.Ordinal)
            .Select(h => h.Value)];

    /// <summary>Plans a seeded lord's answer to what a player did, for 5 to 60 seconds from now.</summary>
    /// <param name="kind">The name of a <see cref="ScheduledAttribute"/> method.</param>
    public static void ScheduleReaction(Transaction tx, string kind, object key) =>
        tx.Scheduler.Schedule(kind, key, tx.Now + tx.Random.Next(5, 61));

    /// <summary>Some seeded lord who meets a condition on the table of lords, whose parameters begin with @0.</summary>
    public static LordSummary? PickNpc(Transaction tx, string condition, params object?[] values) =>
        tx.Sql.Column<long>($"SELECT id FROM lords WHERE id >= {Lords.FirstNpcId} AND ({condition})",
            values) is { Count: > 0 } ids
            ? tx.Lords.Find(tx.Random.Pick(ids))
            : null;

    public override void OnConnected(Player player) =>
        player.Tx.Scheduler.Schedule(nameof(NextHabit), player.Id, player.Now + Pause);

    [Scheduled]
    private static void NextHabit(Transaction tx, string id)
    {
        if (!tx.Services.Options.HasNpcActivity || !tx.Services.Sockets.IsConnected(Player.IdOf(id)))
            return;
        var player = tx.PlayerOf(Player.IdOf(id));
        for (var tried = 0; tried < s_habits.Length; tried++)
        {
            var next = player.ServerData.Int("habit") % s_habits.Length;
            player.ServerData["habit"] = next + 1;
            if (s_habits[next](player))
                break;
        }
        // Counted from the clock: time that a sleeping machine skipped isn't made up for.
        tx.Scheduler.Schedule(nameof(NextHabit), id, tx.Services.Clock.GetUtcNow().ToUnixTimeSeconds() + Pause);
    }
}
