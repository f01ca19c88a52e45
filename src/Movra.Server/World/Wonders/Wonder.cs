using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// A wonder or checkpoint, which the calendar opens for a contest. The alliance that beats the defenders holds it, and
/// wins it by keeping it for long enough. The cell's data has the "lord" who leads the garrison, and the periods in
/// which the wonder was last "taken" and "won".
/// </summary>
internal sealed partial class Wonder
{
    public const string GreatWonderId = "100";

    private static readonly Period s_always = new("", 1, 0, long.MaxValue);

    private readonly Transaction _tx;

    private Wonder(Transaction tx, Cell cell) => (_tx, Cell, Row) = (tx, cell, new CellViews(tx).WonderRow(cell));

    public Transaction Tx => _tx;

    public Cell Cell { get; private set; }

    public JsonNode? Row { get; }

    public string Id => CellViews.IdOf(Cell);

    public Place Place => Cell.Place;

    public WonderType Type => (WonderType)Row.Int("type");

    /// <summary>The id of the alliance that holds the wonder; 0 for none.</summary>
    public long HolderId => Cell.AllianceId;

    /// <summary>The lord who leads the garrison, or led it last; 0 for none.</summary>
    public long LeaderId => Cell.Data.Long("lord");

    public bool IsAncient => _tx.Tables["kingdoms"].Int($"{Place.Kingdom}.ancient") == 1;

    public bool IsOpen => Contest != null && !(ClosesWhenWon && IsWon);

    /// <summary>
    /// Whether the wonder closes once it is won. Checkpoints and wonders in the ancient realm stay open.
    /// </summary>
    public bool ClosesWhenWon => Type != WonderType.CheckPoint && !IsAncient;

    /// <summary>When the wonder opens next; 0 while it is open.</summary>
    public long NextOpening => IsOpen ? 0 : _tx.Calendar.Next(CalendarRow)?.Start ?? 0;

    /// <summary>
    /// The wild guards who defend the wonder while no army does; none if a player leads the alliance that holds it.
    /// </summary>
    public List<Force> Guards => Alliance.Find(_tx, HolderId) is { LeaderId: < Lords.FirstNpcId }
        ? []
        : [Force.Wild("word_temple_garde", Rules.Long("guards"))];

    private JsonNode? Rules => _tx.Tables["wonders"][$"{(int)Type}"];

    private string CalendarRow => IsAncient ? AncientRealm.Event : Rules.Text("calendar");

    /// <summary>Whether an alliance has already won the wonder in the present contest.</summary>
    private bool IsWon => Contest is { } period && Cell.Data.Text("won") == period.Id;

    private Period? Contest => Type == WonderType.CheckPoint ? s_always : _tx.Calendar.Running(CalendarRow);

    public static Wonder Of(Transaction tx, Cell cell) => new(tx, cell);

    public static Wonder? Find(Transaction tx, int kingdom, string id) =>
        tx.Tables["kingdoms"][$"{kingdom}"] is { } realm && tx.Tables[realm.Text("wonders")][id] is { } row
            ? At(tx, new Place(kingdom, row.Int("pos.x"), row.Int("pos.y")))
            : null;

    public static List<Wonder> AllOf(Transaction tx, int kingdom) =>
        new LandClaims(tx).Wonders(kingdom).ConvertAll(cell => Of(tx, cell));

    public static List<Wonder> HeldBy(Transaction tx, long allianceId) => tx.Cells
        .Where("alliance = @0 AND alliance <> 0 AND kind = @1", allianceId, (int)CellKind.Wonder)
        .ConvertAll(cell => Of(tx, cell));

    /// <summary>
    /// Returns the wonders whose buffs a lord has: those of his alliance. Wonders in the ancient realm count only while
    /// he is there.
    /// </summary>
    public static List<Wonder> ActiveFor(Player lord) => !lord.HasAlliance ? []
        : HeldBy(lord.Tx, lord.AllianceId).FindAll(wonder => !wonder.IsAncient || AncientRealm.Contains(lord));

    /// <summary>Returns the error code if a lord may not attack the wonder, else null.</summary>
    public string? RefusalFor(Player lord) =>
        !lord.HasAlliance ? "rally_function_1"
        : !IsOpen ? "msg_wonder_peace"
        : lord.AllianceId == HolderId ? "msg_wonder_own"
        // Only lords of this kingdom may attack the great wonder, because its winner becomes king.
        : Type == WonderType.Great && lord.IsAbroad ? "home_lords_only"
        : null;

    /// <summary>
    /// Attacks the wonder, and returns whether the armies win. If so, they stay as its garrison, led by the first
    /// army's lord.
    /// </summary>
    public bool Attack(List<March> armies)
    {
        var battle = FieldBattle.Fight(_tx, Place, armies.ConvertAll(Force.Of), Assault.Defenders(_tx, Cell));
        Reports.Notify(battle);
        if (!battle.IsWon)
            return false;
        var formerHolder = HolderId;
        foreach (var member in Alliance.Find(_tx, formerHolder)?.Players ?? [])
            Reports.Send(_tx, member.Id, "report_wonder_lost", Place, "@" + Row.Text("name_key"));
        Reports.NotifyTaken(Incoming);
        TransferTo(armies[0].Lord.AllianceId, armies[0].OwnerId);
        armies.ForEach(Station);
        StartCountdown(formerHolder);
        return true;
    }

    /// <summary>
    /// Gives the wonder to another alliance and sends its garrison home. An alliance of 0 frees the wonder.
    /// </summary>
    public void TransferTo(long allianceId, long lordId)
    {
        var formerHolder = HolderId;
        Dismiss();
        Cell.Data.Remove("taken");
        Cell.Data.Remove("buff");
        (Cell.Data["lord"], Cell.Data.GetOrAdd("info")["setTime"]) = (lordId, _tx.Now);
        Cell = Cell with { AllianceId = allianceId };
        _tx.Cells.Put(Cell);
        _tx.Scheduler.Cancel(nameof(WonderHeld), Place);
        UpdateAlliance(formerHolder);
        UpdateAlliance(allianceId);
    }

    /// <summary>
    /// Gives the wonder to the alliance that its holder merges into. The wonder's lord and garrison stay.
    /// </summary>
    public void PassTo(long heirId)
    {
        Cell = Cell with { AllianceId = heirId };
        _tx.Cells.Put(Cell);
        UpdateAlliance(heirId);
    }

    private static Wonder At(Transaction tx, Place place) => Of(tx, tx.Cells.At(place));

    private void UpdateAlliance(long id)
    {
        Territory.UpdateLand(_tx, id, Place.Kingdom);
        if (Alliance.Find(_tx, id) is { } alliance)
            alliance.NotifyChangeBy(alliance.LeaderId);
    }
}
