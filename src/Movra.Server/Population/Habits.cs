namespace Movra.Server;

/// <summary>
/// When seeded lords act: a little after a player has turned to them, and by themselves only while he is there.
/// </summary>
internal sealed class Habits : Feature
{
    private const long Pause = 300;

    private static readonly Func<Player, bool>[] s_habits =
        [.. Marked.Methods<HabitAttribute, Func<Player, bool>>().OrderBy(habit => habit.Key, StringComparer.Ordinal)
            .Select(h => h.Value)];

    /// <summary>Plans a seeded lord's answer to what a player did, for 5 to 60 seconds from now.</summary>
    /// <param name="kind">The name of a <see cref="DueAttribute"/> method.</param>
    public static void Soon(Turn turn, string kind, object key) =>
        turn.Agenda.Set(kind, key, turn.Now + turn.Dice.Next(5, 61));

    /// <summary>Some seeded lord who meets a condition on the table of lords, whose parameters begin with @0.</summary>
    public static LordSummary? Somebody(Turn turn, string condition, params object?[] values) =>
        turn.Rows.Column<long>($"SELECT id FROM lords WHERE id >= {Lords.FirstSeeded} AND ({condition})",
            values) is { Count: > 0 } ids
            ? turn.Lords.Find(turn.Dice.Pick(ids))
            : null;

    public override void OnConnected(Player player) =>
        player.Turn.Agenda.Set(nameof(NextHabit), player.Id, player.Now + Pause);

    [Due]
    private static void NextHabit(Turn turn, string id)
    {
        if (!turn.Services.Options.HasHabits || !turn.Services.Sockets.IsConnected(Player.IdOf(id)))
            return;
        var player = turn.PlayerOf(Player.IdOf(id));
        for (var tried = 0; tried < s_habits.Length; tried++)
        {
            var next = player.Own.Int("habit") % s_habits.Length;
            player.Own["habit"] = next + 1;
            if (s_habits[next](player))
                break;
        }
        // Counted from the clock: time that a sleeping machine skipped isn't made up for.
        turn.Agenda.Set(nameof(NextHabit), id, turn.Services.Clock.GetUtcNow().ToUnixTimeSeconds() + Pause);
    }
}
