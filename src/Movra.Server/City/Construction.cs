using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>A player's construction work: its queues, and what happens when it ends.</summary>
internal sealed class Construction(Player player)
{
    private const string CastleNotice = "1";

    public JsonObject Queues => player.Data.GetOrAdd("maincity.queue");

    public IEnumerable<long> EndTimes =>
        player.ServerData["building"].Members().Select(slot => QueueOf(slot.Key)?.Entry.Long("time") ?? 0);

    public (int Queue, JsonObject Entry)? QueueOf(string slotId) =>
        Queues.Where(queue => queue.Value.Text("build_idu") == slotId && queue.Value.Long("time") > player.Now)
            .Select(queue => ((int, JsonObject)?)(int.Parse(queue.Key), queue.Value!.AsObject())).FirstOrDefault();

    /// <summary>
    /// Starts work that has already been paid for, and returns when it will end. Refuses the request if the queue isn't
    /// free.
    /// </summary>
    public long Start(string slotId, int queue, long seconds)
    {
        if (queue is not (1 or 2) || queue == 2 && Queues.Long("2.queue_time") <= player.Now
            || Queues.Long($"{queue}.time") > player.Now)
            throw new RefusalException("msg_buildQueue_full");
        var entry = Queues.GetOrAdd(queue.ToString());
        entry["time"] = player.Now + seconds;
        entry["start_time"] = player.Now;
        entry["build_idu"] = slotId;
        entry["queue"] = queue;
        entry.Remove("help");
        player.ServerData.Set("building." + slotId, 1);
        player.Buildings.Set(slotId + ".start_time", player.Now);
        FinishCompleted();
        return player.Now + seconds;
    }

    /// <summary>Completes the work on a building. If it is still running, it ends now.</summary>
    public void Finish(string slotId)
    {
        if (QueueOf(slotId) is { } running)
            running.Entry["time"] = player.Now;
        player.ServerData.Drop("building." + slotId);
        var building = player.GetBuilding(slotId);
        var level = building.Int("build_lv");
        if (BuildingRule.EarnsStar(building.Text("build_id"), level))
            building["tips"] = level;
        if (slotId == Player.CastleSlot)
            player.ServerData["castle_time"] = player.Now;
        if (slotId == Player.CastleSlot && player.Tables["kelda_rule"].Int("notice_castle_step") is > 0 and var step
            && level % step == 0)
            player.Announce(CastleNotice, player.Name, $"{level}");
        if (slotId == Wall.Slot)
            new Wall(player).CatchUp();
        player.Recalculate();
        if (level > player.ServerData.Long("removed." + slotId))
            player.CountDeed(Deed.Build, 1, building.Text("build_id"));
        if (slotId == Player.CastleSlot)
            player.Tx.Cells.MarkChanged(player.Place);
    }

    public void FinishCompleted()
    {
        foreach (var slotId in player.ServerData.GetOrAdd("building").Select(slot => slot.Key)
            .Where(slotId => QueueOf(slotId) == null).ToList())
            Finish(slotId);
    }

    /// <summary>
    /// Removes a building. A later building in its slot counts for tasks only at levels that no earlier one has
    /// reached.
    /// </summary>
    public void Remove(string slotId)
    {
        var highest = Math
            .Max(player.ServerData.Long("removed." + slotId), player.GetBuilding(slotId).Long("build_lv"));
        player.ServerData.Set("removed." + slotId, highest);
        player.Buildings.Remove(slotId);
        player.Recalculate();
    }
}
