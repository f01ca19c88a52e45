using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// A wonder or checkpoint. The calendar opens it; whoever beats its defenders holds it, and wins it by keeping it for
/// some time. Its cell's data has the holder's "lord" and the runs in which it was last "taken" and "won".
/// </summary>
internal sealed partial class Wonder
{
    public const string GreatOne = "100";

    private static readonly Period s_always = new("", 1, 0, long.MaxValue);

    private readonly Turn _turn;

    private Wonder(Turn turn, Cell cell) => (_turn, Cell, Row) = (turn, cell, new CellViews(turn).WonderRow(cell));

    public Turn Turn => _turn;

    public Cell Cell { get; private set; }

    public JsonNode? Row { get; }

    public string Id => CellViews.IdOf(Cell);

    public Place Place => Cell.Place;

    public WonderType Type => (WonderType)Row.Int("type");

    /// <summary>The alliance; 0 for none.</summary>
    public long Holder => Cell.Alliance;

    /// <summary>Who leads its garrison, or did last; 0 for nobody.</summary>
    public long HolderLord => Cell.Data.Number("lord");

    public bool IsOpen => Contest is { } run && !(EndsInPeace && Cell.Data.Text("won") == run.Id);

    /// <summary>Checkpoints and what stands in the ancient realm stay open when they have been won.</summary>
    public bool EndsInPeace => Type != WonderType.CheckPoint && !IsAncient;

    /// <summary>0 while it is open.</summary>
    public long NextOpening => IsOpen ? 0 : _turn.Calendar.Next(CalendarRow)?.Start ?? 0;

    /// <summary>Who fights for it while no army does: nobody for an alliance that a player leads.</summary>
    public List<Force> Guards => Alliance.Find(_turn, Holder) is { Leader: < Lords.FirstSeeded }
        ? []
        : [Force.Wild("word_temple_garde", Rules.Number("guards"))];

    private bool IsAncient => _turn.Tables["kingdoms"].Int($"{Place.Kingdom}.ancient") == 1;

    private JsonNode? Rules => _turn.Tables["wonders"][$"{(int)Type}"];

    private string CalendarRow => IsAncient ? AncientRealm.Event : Rules.Text("calendar");

    private Period? Contest => Type == WonderType.CheckPoint ? s_always : _turn.Calendar.Running(CalendarRow);

    public static Wonder Of(Turn turn, Cell cell) => new(turn, cell);

    public static Wonder? Find(Turn turn, int kingdom, string id) =>
        turn.Tables["kingdoms"][$"{kingdom}"] is { } realm && turn.Tables[realm.Text("wonders")][id] is { } row
            ? At(turn, new Place(kingdom, row.Int("pos.x"), row.Int("pos.y")))
            : null;

    public static List<Wonder> AllOf(Turn turn, int kingdom) =>
        new Claims(turn).Wonders(kingdom).ConvertAll(cell => Of(turn, cell));

    public static List<Wonder> HeldBy(Turn turn, long alliance) => turn.Cells
        .Where("alliance = @0 AND alliance <> 0 AND kind = @1", alliance, (int)CellKind.Wonder)
        .ConvertAll(cell => Of(turn, cell));

    /// <summary>Those whose buffs a lord has: his alliance's, but the ancient realm's only while he is there.</summary>
    public static List<Wonder> Serving(Player lord) => !lord.HasAlliance ? []
        : HeldBy(lord.Turn, lord.AllianceId).FindAll(wonder => !wonder.IsAncient || AncientRealm.Holds(lord));

    /// <summary>The refusal of a lord who would attack it; null when he may.</summary>
    public string? Obstacle(Player lord) =>
        !lord.HasAlliance ? "rally_function_1"
        : !IsOpen ? "msg_wonder_peace"
        : lord.AllianceId == Holder ? "msg_wonder_own"
        // An invader can't become king.
        : Type == WonderType.Great && lord.IsAbroad ? "home_lords_only"
        : null;

    /// <summary>Armies that win stay as its garrison, under the first of them.</summary>
    public bool Storm(List<March> armies)
    {
        var battle = FieldBattle.Fight(_turn, Place, armies.ConvertAll(Force.Of), Assault.Defenders(_turn, Cell));
        Reports.Tell(battle);
        if (!battle.IsWon)
            return false;
        var former = Holder;
        foreach (var member in Alliance.Find(_turn, former)?.Players ?? [])
            Reports.Send(_turn, member.Id, "report_wonder_lost", Place, "@" + Row.Text("name_key"));
        Reports.TellTaken(Coming);
        Hand(armies[0].Lord.AllianceId, armies[0].Owner);
        armies.ForEach(Station);
        StartClock(former);
        return true;
    }

    /// <summary>It changes hands without a fight, and its garrison goes home; 0 frees it.</summary>
    public void Hand(long alliance, long lord)
    {
        var former = Holder;
        Dismiss();
        Cell.Data.Remove("taken");
        Cell.Data.Remove("buff");
        (Cell.Data["lord"], Cell.Data.Need("info")["setTime"]) = (lord, _turn.Now);
        Cell = Cell with { Alliance = alliance };
        _turn.Cells.Put(Cell);
        _turn.Agenda.Cancel(nameof(WonderHeld), Place);
        RecountMembers(former);
        RecountMembers(alliance);
        Territory.Survey(_turn, former, Place.Kingdom);
        Territory.Survey(_turn, alliance, Place.Kingdom);
    }

    /// <summary>It stays its lord's when his alliance joins another.</summary>
    public void Pass(long heir)
    {
        Cell = Cell with { Alliance = heir };
        _turn.Cells.Put(Cell);
        RecountMembers(heir);
        Territory.Survey(_turn, heir, Place.Kingdom);
    }

    private static Wonder At(Turn turn, Place place) => Of(turn, turn.Cells.At(place));

    private void RecountMembers(long id)
    {
        if (Alliance.Find(_turn, id) is not { } alliance)
            return;
        foreach (var member in alliance.Players)
            member.Recount();
        alliance.TellChangeBy(alliance.Leader);
    }
}
