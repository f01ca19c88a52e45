using System.Text.Json.Nodes;
using Shell.Pb3;

namespace Movra.Server;

// Ends constructions, buffs and so on when their time is over, and tells clients, so that they don't have to ask.
internal sealed partial class Player
{
    private const string ScheduledEnd = "awaited", MissedValues = "untold", TablesVersion = "tables";

    /// <summary>
    /// Pushes a part of the data that has changed without a request from the player's client. A disconnected client
    /// gets it when it connects again.
    /// </summary>
    public void PushValue(string path)
    {
        if (!IsNpc && !Tx.Services.Sockets.IsConnected(Id))
            ServerData.GetOrAdd(MissedValues)[path] = 1;
        PushProperty(path, Data.At(path) ?? new JsonObject());
    }

    /// <summary>
    /// Updates everything that depends on the time: finishes jobs, ends buffs, recovers energy and so on.
    /// </summary>
    public void CatchUp()
    {
        // Comes first, because it needs the deeds counted on the player's last day. The first deed of a new day may
        // delete these counts.
        new DailyTasks(this).CatchUp();
        new Construction(this).FinishCompleted();
        new Institute(this).CatchUp();
        RecoverEnergy();
        new Wall(this).CatchUp();
        new Refuge(this).CatchUp();
        EndTimedBuffs();
        new CityBuffs(this).RemoveExpired();
        new WarFever(this).CatchUp();
        new Church(this).GatherWater();
        new Prisoner(this).CatchUp();
        new HelpList(this).CatchUp();
        foreach (var feature in Feature.All)
            feature.CatchUp(this);
        RecalculateForNewTables();
    }

    /// <summary>Recalculates buffs, power and heroes after an update of the tables they are based on.</summary>
    private void RecalculateForNewTables()
    {
        if (IsNpc || ServerData.Text(TablesVersion) == _tables.Version)
            return;
        ServerData[TablesVersion] = _tables.Version;
        RecalculateHeroes([.. Heroes]);
        Recalculate();
    }

    /// <summary>Loads the player, which ends everything whose time is over.</summary>
    [Scheduled]
    private static void EndWhatIsOver(Transaction tx, string id) => tx.GetPlayer(long.Parse(id));

    private void ScheduleNextEnd()
    {
        var ends = IsNpc ? EndTimes() : EndTimes().Concat(Feature.All.SelectMany(feature => feature.EndTimes(this)));
        var next = ends.Where(end => end > _now).DefaultIfEmpty().Min();
        if (next == ServerData.Long(ScheduledEnd))
            return;
        ServerData[ScheduledEnd] = next;
        if (next > 0)
            Tx.Scheduler.Schedule(nameof(EndWhatIsOver), Id, next);
        else
            Tx.Scheduler.Cancel(nameof(EndWhatIsOver), Id);
    }

    private IEnumerable<long> EndTimes() =>
    [
        .. new Construction(this).EndTimes,
        .. new Institute(this).EndTimes,
        .. Data["time_buff"].Members().SelectMany(static buff => buff.Value as JsonArray ?? [])
            .Select(static entry => entry.Long("endTime")),
        new Refuge(this).End,
        new WarFever(this).End,
        Raids.RecoveryTime(this),
        LordState == LordState.Prison ? new Prisoner(this).Record.Long("eTime") : 0,
        .. new Wall(this).EndTimes,
    ];
}
