using System.Text.Json.Nodes;
using Shell.Pb3;

namespace Movra.Server;

/// <summary>What ends by itself ends on time, so that his client, and those who see his castle, needn't ask.</summary>
internal sealed partial class Player
{
    private const string Awaited = "awaited", Untold = "untold", TablesKnown = "tables";

    /// <summary>
    /// Tells his client of a part of his data that has changed without its doing; if it is away, as soon as it
    /// connects.
    /// </summary>
    public void PushValue(string path)
    {
        if (!IsNpc && !Tx.Services.Sockets.IsConnected(Id))
            ServerData.GetOrAdd(Untold)[path] = 1;
        PushProperty(path, Data.At(path) ?? new JsonObject());
    }

    /// <summary>Ends what is over.</summary>
    public void CatchUp()
    {
        // The first deed of a new day forgets the tallies of old ones.
        new DailyTasks(this).CatchUp();
        new Construction(this).FinishDue();
        new Institute(this).CatchUp();
        RecoverEnergy();
        new Wall(this).CatchUp();
        new Refuge(this).CatchUp();
        EndBuffs();
        new CityBuffs(this).CatchUp();
        new WarFever(this).CatchUp();
        new Church(this).GatherWater();
        new Prisoner(this).CatchUp();
        new HelpList(this).CatchUp();
        foreach (var feature in Feature.All)
            feature.CatchUp(this);
        FollowTables();
    }

    /// <summary>What was worked out from other tables, like buffs and power, is worked out anew.</summary>
    private void FollowTables()
    {
        if (IsNpc || ServerData.Text(TablesKnown) == _tables.Version)
            return;
        ServerData[TablesKnown] = _tables.Version;
        RecalculateHeroes([.. Heroes]);
        Recalculate();
    }

    [Scheduled]
    private static void EndWhatIsOver(Transaction tx, string id) => tx.PlayerOf(long.Parse(id));

    private void AwaitNextEnd()
    {
        var ends = IsNpc ? EndTimes() : EndTimes().Concat(Feature.All.SelectMany(feature => feature.EndTimes(this)));
        var next = ends.Where(end => end > _now).DefaultIfEmpty().Min();
        if (next == ServerData.Long(Awaited))
            return;
        ServerData[Awaited] = next;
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
