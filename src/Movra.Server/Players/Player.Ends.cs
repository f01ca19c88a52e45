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
        if (!IsSeeded && !Turn.Services.Sockets.IsConnected(Id))
            Own.Need(Untold)[path] = 1;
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
        if (IsSeeded || Own.Text(TablesKnown) == _tables.Version)
            return;
        Own[TablesKnown] = _tables.Version;
        SettleHeroes([.. Heroes]);
        Recount();
    }

    [Due]
    private static void EndWhatIsOver(Turn turn, string id) => turn.PlayerOf(long.Parse(id));

    private void AwaitNextEnd()
    {
        var ends = IsSeeded ? Ends() : Ends().Concat(Feature.All.SelectMany(feature => feature.Ends(this)));
        var next = ends.Where(end => end > _now).DefaultIfEmpty().Min();
        if (next == Own.Number(Awaited))
            return;
        Own[Awaited] = next;
        if (next > 0)
            Turn.Agenda.Set(nameof(EndWhatIsOver), Id, next);
        else
            Turn.Agenda.Cancel(nameof(EndWhatIsOver), Id);
    }

    private IEnumerable<long> Ends() =>
    [
        .. new Construction(this).Ends,
        .. new Institute(this).Ends,
        .. Data["time_buff"].Members().SelectMany(static buff => buff.Value as JsonArray ?? [])
            .Select(static entry => entry.Number("endTime")),
        new Refuge(this).End,
        new WarFever(this).End,
        Raids.WholeAgain(this),
        Lord == LordState.Prison ? new Prisoner(this).Record.Number("eTime") : 0,
        .. new Wall(this).Ends,
    ];
}
