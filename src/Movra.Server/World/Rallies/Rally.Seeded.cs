using System.Text.Json.Nodes;

namespace Movra.Server;

// What seeded lords do about rallies.
internal sealed partial class Rally
{
    private const int SeededMembers = 4, LairReach = 24;

    /// <summary>The greatest of them come, and leave half of the room to allies who play.</summary>
    [Due]
    private static void SeededAlliesJoin(Turn turn, string id)
    {
        if (Find(turn, id) is not { Gathers: true } rally)
            return;
        var allies = turn.Lords.Where(
            "alliance = @0 AND id >= @1 AND id <> @2 AND kingdom = @3 ORDER BY castle DESC, id LIMIT @4",
            rally.AllianceId, Lords.FirstSeeded, rally.Leader.Owner, rally.Goal.Kingdom, SeededMembers);
        // None brings more than the leader does, or one soldier could call for the greatest lairs.
        var share = Math.Min(rally.Leader.Army.Size, rally.Room / (2 * SeededMembers));
        foreach (var ally in allies.Select(lord => turn.PlayerOf(lord.Id)))
        {
            if (Army.Spare(ally, share) is not { Size: > 0 } army
                || turn.Marches.Obstacle(ally, MarchType.JoinRally, turn.Cells.At(rally.Leader.Target)) != null)
                continue;
            var march = turn.Marches.Send(
                ally, MarchType.JoinRally, rally.Leader.Target, army, new JsonObject { ["massId"] = id });
            // They spend what it takes to be there in time.
            var time = (rally.Leader.End - turn.Now) * (0.2 + 0.5 * turn.Dice.NextDouble());
            if (march.End - turn.Now > time)
                turn.Marches.Hasten(march, 1 - time / (march.End - turn.Now));
        }
    }

    [Habit]
    private static bool AllyRallies(Player player)
    {
        if (All(player.Turn).Exists(rally => rally.AllianceId == player.AllianceId)
            || SeededAlly(player) is not { } ally)
            return false;
        var (k, x, y) = ally.Place;
        var lair = player.Turn.Cells.In(new Area(k, x - LairReach, y - 2 * LairReach, x + LairReach, y + 2 * LairReach))
            .Where(cell => cell.Kind == CellKind.Lair).MinBy(cell => cell.Data.Int("lv"));
        return lair != null && Call(player.Turn.PlayerOf(ally.Id), lair);
    }

    /// <summary>Once a day, against a seeded ally, whom the player may reinforce.</summary>
    [Habit]
    private static bool RivalRallies(Player player)
    {
        if (player.Own.Text("rallied") == player.Today || SeededAlly(player) is not { } ally)
            return false;
        player.Own["rallied"] = player.Today;
        var (k, x, y) = ally.Place;
        return player.Turn.Lords.Where(
                "id >= @0 AND kingdom = @1 AND alliance NOT IN (0, @2) AND castle >= @3 ORDER BY 2 * ABS(x - @4) + ABS(y - @5) LIMIT 1",
                Lords.FirstSeeded, k, ally.Alliance, ally.Castle, x, y) is [var rival]
            && Call(player.Turn.PlayerOf(rival.Id), player.Turn.Cells.At(ally.Place));
    }

    private static LordSummary? SeededAlly(Player player) => player.HasAlliance
        ? Habits.Somebody(player.Turn, "alliance = @0 AND kingdom = @1 AND castle >= 8", player.AllianceId,
            player.Place.Kingdom)
        : null;

    private static bool Call(Player lord, Cell target)
    {
        var army = Army.Spare(lord, lord.ArmyLimit);
        if (army.Size == 0 || LimitOf(lord) == 0 || Obstacle(lord, target) != null
            || lord.Turn.Marches.Obstacle(lord, MarchType.Rally, target) != null)
            return false;
        lord.Turn.Marches.Send(
            lord, MarchType.Rally, target.Place, army,
            new JsonObject { ["lastTime"] = lord.Tables["kelda_aggregation"].Number("2") });
        return true;
    }
}
