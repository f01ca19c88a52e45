using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// The event calendar that clients show. It adds the times from the table "calendar" to the events in
/// "activity_calendar".
/// </summary>
internal sealed class EventCalendar : Feature
{
    private const long MaxShownAhead = 14 * Calendar.SecondsPerDay, AnnouncedAhead = 2 * Calendar.SecondsPerDay;

    public static JsonObject GetEntries(Player player) =>
        player.Tables["activity_calendar"].ToJsonObject(static row => row.Key, row =>
        {
            var entry = row.Value!.DeepClone().AsObject();
            var running = player.Tx.Calendar.Running(row.Key);
            var calendar = player.Tx.Calendar;
            var seenStart = player.ServerData.Long("calendar_seen." + row.Key);
            var isNew = running is { Start: var start }
                && (entry.Int("permanent") == 1 ? seenStart == 0 : seenStart != start);
            entry["key"] = row.Key;
            entry["open"] = 1;
            entry["redTip"] = isNew ? 1 : 0;
            var periods = new JsonArray();
            for (var next = running ?? calendar.Next(row.Key); next is { } period
                && period.Start < player.Now + MaxShownAhead;
                next = calendar.Find(row.Key, period.Number + 1))
            {
                // The league's tasks end a day before its period. "endTime" is the end of the tasks until then, and the
                // end of the period on the last day, when players can only claim rewards.
                var tasksEnd = row.Key == LeagueEntry.Event ? LeagueEntry.RewardTimeOf(period) : 0;
                periods.Add(new JsonObject
                {
                    ["now"] = player.Now, ["startTime"] = period.Start,
                    ["endTime"] = tasksEnd > player.Now ? tasksEnd : period.End,
                    ["showEndTime"] = period.End, ["preTime"] = AnnouncedAhead,
                    ["status"] = period.Contains(player.Now) ? 1 : 0, ["currentPeriod"] = period.Number,
                });
            }
            (entry["activityTime"], entry["sort"]) = (periods, (running ?? calendar.Next(row.Key))?.Start);
            if (row.Key == SwapPuzzle.Event && running != null)
                entry.Merge(SwapPuzzle.View(player));
            return entry;
        });

    /// <summary>
    /// Returns the running events that the player has unlocked, except the puzzle and those in "daily_activity".
    /// Players open these from the calendar.
    /// </summary>
    public static JsonArray GetRunningEvents(Player player) =>
    [
        .. from period in player.Tx.Calendar.AllRunning()
           let entry = player.Tables["activity_calendar"][period.Name]
           where entry != null && !PeriodEvents.IsPeriodEvent(period) && period.Name != SwapPuzzle.Event
               // Includes the rebels' event even if it is locked, because clients show its conditions.
               && (period.Name == Rebellion.Event
                   || player.FinishedLevel(Player.CastleSlot) >= entry.Int("unLockBuildLv"))
           let isPermanent = entry.Int("permanent") == 1
           select new JsonObject
           {
               ["key"] = period.Name, ["open"] = 1, ["last_time"] = isPermanent ? 0 : period.End - player.Now,
               ["stamp"] = period.End,
               ["fn"] = period.Name == Invasion.Event ? Invasion.View(player).Int("fn") : isPermanent ? 1 : 2,
               ["start_time"] = period.Start, ["end_time"] = period.End, ["endTime"] = period.End,
               ["reward_time"] = period.End - Calendar.SecondsPerDay, ["act_end_time"] = period.End,
           },
    ];

    public override void AddLoginData(Player player, JsonObject data) =>
        data.Set("activityCalendar.data", GetEntries(player));
}
