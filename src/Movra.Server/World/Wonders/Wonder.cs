using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// A wonder or checkpoint. The calendar opens it; whoever beats its defenders holds it, and wins it by keeping it for
/// some time. Its cell's data has the holder's "lord" and the periods in which it was last "taken" and "won".
/// </summary>
internal sealed partial class Wonder
{
    public const string GreatOne = "100";

    private static readonly Period s_always = new("", 1, 0, long.MaxValue);

    private readonly Transaction _tx;

    private Wonder(Transaction tx, Cell cell) => (_tx, Cell, Row) = (tx, cell, new CellViews(tx).WonderRow(cell));

    public Transaction Tx => _tx;

    public Cell Cell { get; private set; }

    public JsonNode? Row { get; }

    public string Id => CellViews.IdOf(Cell);

    public Place Place => Cell.Place;

    public WonderType Type => (WonderType)Row.Int("type");

    /// <summary>The alliance; 0 for none.</summary>
    public long Holder => Cell.Alliance;

    /// <summary>Who leads its garrison, or did last; 0 for nobody.</summary>
    public long HolderLord => Cell.Data.Long("lord");

    public bool IsOpen => Contest is { } period && !(EndsInPeace && Cell.Data.Text("won") == period.Id);

    /// <summary>Whether it closes once it is won. Checkpoints and wonders in the ancient realm stay open.</summary>
    public bool EndsInPeace => Type != WonderType.CheckPoint && !IsAncient;

    /// <summary>0 while it is open.</summary>
    public long NextOpening => IsOpen ? 0 : _tx.Calendar.Next(CalendarRow)?.Start ?? 0;

    /// <summary>
    /// The wild guards who defend it while no army does; none if a player leads the alliance that holds it.
    /// </summary>
    public List<Force> Guards => Alliance.Find(_tx, Holder) is { Leader: < Lords.FirstNpcId }
        ? []
        : [Force.Wild("word_temple_garde", Rules.Long("guards"))];

    private bool IsAncient => _tx.Tables["kingdoms"].Int($"{Place.Kingdom}.ancient") == 1;

    private JsonNode? Rules => _tx.Tables["wonders"][$"{(int)Type}"];

    private string CalendarRow => IsAncient ? AncientRealm.Event : Rules.Text("calendar");

    private Period? Contest => Type == WonderType.CheckPoint ? s_always : _tx.Calendar.Running(CalendarRow);

    public static Wonder Of(Transaction tx, Cell cell) => new(tx, cell);

    public static Wonder? Find(Transaction tx, int kingdom, string id) =>
        tx.Tables["kingdoms"][$"{kingdom}"] is { } realm && tx.Tables[realm.Text("wonders")][id] is { } row
            ? At(tx, new Place(kingdom, row.Int("pos.x"), row.Int("pos.y")))
            : null;

    public static List<Wonder> AllOf(Transaction tx, int kingdom) =>
        new LandClaims(tx).Wonders(kingdom).ConvertAll(cell => Of(tx, cell));

    public static List<Wonder> HeldBy(Transaction tx, long alliance) => tx.Cells
        .Where("alliance = @0 AND alliance <> 0 AND kind = @1", alliance, (int)CellKind.Wonder)
        .ConvertAll(cell => Of(tx, cell));

    /// <summary>
    /// Returns the wonders whose buffs a lord has: his alliance's, those in the ancient realm only while he is there.
    /// </summary>
    public static List<Wonder> Serving(Player lord) => !lord.HasAlliance ? []
        : HeldBy(lord.Tx, lord.AllianceId).FindAll(wonder => !wonder.IsAncient || AncientRealm.Contains(lord));

    /// <summary>Returns the refusal code when a lord may not attack it, else null.</summary>
    public string? RefusalFor(Player lord) =>
        !lord.HasAlliance ? "rally_function_1"
        : !IsOpen ? "msg_wonder_peace"
        : lord.AllianceId == Holder ? "msg_wonder_own"
        // An invader can't become king.
        : Type == WonderType.Great && lord.IsAbroad ? "home_lords_only"
        : null;

    /// <summary>Armies that win stay as its garrison, under the first of them.</summary>
    public bool Storm(List<March> armies)
    {
        var battle = FieldBattle.Fight(_tx, Place, armies.ConvertAll(Force.Of), Assault.Defenders(_tx, Cell));
        Reports.Notify(battle);
        if (!battle.IsWon)
            return false;
        var former = Holder;
        foreach (var member in Alliance.Find(_tx, former)?.Players ?? [])
            Reports.Send(_tx, member.Id, "report_wonder_lost", Place, "@" + Row.Text("name_key"));
        Reports.NotifyTaken(Coming);
        TransferTo(armies[0].Lord.AllianceId, armies[0].Owner);
        armies.ForEach(Station);
        StartClock(former);
        return true;
    }

    /// <summary>Gives it to another alliance and sends its garrison home; 0 frees it.</summary>
    public void TransferTo(long alliance, long lord)
    {
        var former = Holder;
        Dismiss();
        Cell.Data.Remove("taken");
        Cell.Data.Remove("buff");
        (Cell.Data["lord"], Cell.Data.GetOrAdd("info")["setTime"]) = (lord, _tx.Now);
        Cell = Cell with { Alliance = alliance };
        _tx.Cells.Put(Cell);
        _tx.Scheduler.Cancel(nameof(WonderHeld), Place);
        RecalculateMembers(former);
        RecalculateMembers(alliance);
        Territory.Survey(_tx, former, Place.Kingdom);
        Territory.Survey(_tx, alliance, Place.Kingdom);
    }

    /// <summary>Gives it to the alliance that its holder merges into. Its lord and garrison stay.</summary>
    public void Pass(long heir)
    {
        Cell = Cell with { Alliance = heir };
        _tx.Cells.Put(Cell);
        RecalculateMembers(heir);
        Territory.Survey(_tx, heir, Place.Kingdom);
    }

    private static Wonder At(Transaction tx, Place place) => Of(tx, tx.Cells.At(place));

    private void RecalculateMembers(long id)
    {
        if (Alliance.Find(_tx, id) is not { } alliance)
            return;
        foreach (var member in alliance.Players)
            member.Recalculate();
        alliance.TellChangeBy(alliance.Leader);
    }
}
