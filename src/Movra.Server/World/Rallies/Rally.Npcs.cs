using System.Text.Json.Nodes;

namespace Movra.Server;

// How NPC lords call and join rallies.
internal sealed partial class Rally
{
    private const int NpcMemberCount = 4, LairReach = 24;

    /// <summary>
    /// Sends the NPC allies with the highest castles to a rally. They take at most half of its free capacity, so that
    /// players can join too.
    /// </summary>
    [Scheduled]
    private static void SeededAlliesJoin(Transaction tx, string id)
    {
        if (Find(tx, id) is not { IsGathering: true } rally)
            return;
        var allies = tx.Lords.Where(
            "alliance = @0 AND id >= @1 AND id <> @2 AND kingdom = @3 ORDER BY castle DESC, id LIMIT @4",
            rally.AllianceId, Lords.FirstNpcId, rally.Leader.OwnerId, rally.Target.Kingdom, NpcMemberCount);
        // No ally sends more soldiers than the leader; otherwise a player could beat the greatest lairs with a single
        // soldier.
        var maxSoldiers = Math.Min(rally.Leader.Army.Size, rally.FreeCapacity / (2 * NpcMemberCount));
        foreach (var ally in allies.Select(lord => tx.GetPlayer(lord.Id)))
        {
            if (Army.FromSpareSoldiers(ally, maxSoldiers) is not { Size: > 0 } army
                || tx.Marches.RefusalFor(ally, MarchType.JoinRally, tx.Cells.At(rally.Leader.Target)) != null)
                continue;
            var march = tx.Marches.Send(
                ally, MarchType.JoinRally, rally.Leader.Target, army, new JsonObject { ["massId"] = id });
            // Speeds the march up, as items would, so that it arrives in time.
            var time = (rally.Leader.End - tx.Now) * (0.2 + 0.5 * tx.Random.NextDouble());
            if (march.End - tx.Now > time)
                tx.Marches.SpeedUp(march, 1 - time / (march.End - tx.Now));
        }
    }

    [NpcActivity]
    private static bool AllyRallies(Player player)
    {
        if (All(player.Tx).Exists(rally => rally.AllianceId == player.AllianceId)
            || PickNpcAlly(player) is not { } ally)
            return false;
        var (k, x, y) = ally.Place;
        var leader = player.Tx.GetPlayer(ally.Id);
        // Leaves out lairs that the allies can't beat even with the player's help. He would lose soldiers there.
        var maxPower = (1 + NpcMemberCount) * MightOf(leader) + MightOf(player);
        var lair = player.Tx.Cells.In(new Area(k, x - LairReach, y - 2 * LairReach, x + LairReach, y + 2 * LairReach))
            .Where(cell => cell.Kind == CellKind.Lair
                && player.Tables["kelda_lair"][CellViews.IdOf(cell)].Long("power") < maxPower)
            .MinBy(cell => cell.Data.Int("lv"));
        return lair != null && Call(leader, lair);

        static long MightOf(Player lord) =>
            FieldBattle.MightOf([new Force("", Army.FromSpareSoldiers(lord, lord.ArmyLimit), lord)], []);
    }

    /// <summary>
    /// Once a day, makes an NPC rival call a rally against an NPC ally of the player, who can then reinforce that ally.
    /// </summary>
    [NpcActivity]
    private static bool RivalRallies(Player player)
    {
        if (player.ServerData.Text("rallied") == player.Today || PickNpcAlly(player) is not { } ally)
            return false;
        player.ServerData["rallied"] = player.Today;
        var (k, x, y) = ally.Place;
        return player.Tx.Lords.Where(
                "id >= @0 AND kingdom = @1 AND alliance NOT IN (0, @2) AND castle >= @3 ORDER BY 2 * ABS(x - @4) + ABS(y - @5) LIMIT 1",
                Lords.FirstNpcId, k, ally.AllianceId, ally.Castle, x, y) is [var rival]
            && Call(player.Tx.GetPlayer(rival.Id), player.Tx.Cells.At(ally.Place));
    }

    private static LordSummary? PickNpcAlly(Player player) => player.HasAlliance
        ? NpcActivities.PickNpc(player.Tx, "alliance = @0 AND kingdom = @1 AND castle >= 8", player.AllianceId,
            player.Place.Kingdom)
        : null;

    private static bool Call(Player lord, Cell target)
    {
        var army = Army.FromSpareSoldiers(lord, lord.ArmyLimit);
        if (army.Size == 0 || GetMaxSoldiers(lord) == 0 || RefusalFor(lord, target) != null
            || lord.Tx.Marches.RefusalFor(lord, MarchType.Rally, target) != null)
            return false;
        lord.Tx.Marches.Send(
            lord, MarchType.Rally, target.Place, army,
            new JsonObject { ["lastTime"] = lord.Tables["kelda_aggregation"].Long("2") });
        return true;
    }
}
