using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// A fort, flag or resource centre, as a turn hands it out. Its durability is a value, a rate and a start;
/// <see cref="Update"/> draws the consequences of any change and plans the next.
/// </summary>
internal sealed partial class Site
{
    private const int Inactive = 1, Active = 2;

    private Cell _cell;
    private bool _isGone;

    private Site(Turn turn, Cell cell) => (Turn, _cell) = (turn, cell);

    public Turn Turn { get; }

    public Place Place => _cell.Place;

    public CellKind Kind => _cell.Kind;

    public long Builder => _cell.Alliance;

    /// <summary>The alliance whose troops are in it; without any, the one that built it.</summary>
    public long Holder => Own.Number("holder");

    public string BuildId => _cell.Data.Text("info.buildId");

    public JsonNode Row => Turn.Tables["union_build"][BuildId]!;

    public long MaxHp => Row.Number(Territory.IsAncient(Turn, Place.Kingdom) ? "ancient_hp" : "build_hp");

    public double Hp
    {
        get => Math.Clamp(
            Math.Round(Own.Real("hp") + Own.Real("rate") * (Turn.Now - Own.Number("since")), 3), 0, MaxHp);
        set => Settle(value);
    }

    /// <summary>What a resource centre holds, with what its gatherers are still loading.</summary>
    public long Amount
    {
        get => _cell.Data.Number("num");
        set => _cell.Data["num"] = value;
    }

    public long Unclaimed => Amount - Gatherers.Sum(march => march.Data.Number("aim"));

    public bool IsFinished => Own.Number("finished") > 0;

    public bool IsActive => _cell.Data.Int("info.isActivity") == Active;

    public long BurnSpeed => (long)Math.Max(0, -Own.Real("rate"));

    /// <summary>Until its builders are done; 0 while there are none.</summary>
    public long SecondsLeft => Own.Real("rate") is > 0 and var rate ? (long)Math.Ceiling((MaxHp - Hp) / rate) : 0;

    public SiteState State =>
        Own.Int("demolished") == 1 ? SiteState.Demolished
        : BurnSpeed > 0 ? SiteState.Burning
        : !IsFinished ? SiteState.Rising
        : Kind == CellKind.Resource ? Gatherers.Count > 0 ? SiteState.Gathered : SiteState.Yielding
        : Hp < MaxHp ? SiteState.Damaged
        : SiteState.Whole;

    public List<March> Garrison => Turn.Marches.StayingAt(Place).FindAll(march => march.Kind is SiteMarch);

    public List<March> Gatherers => Turn.Marches.StayingAt(Place).FindAll(march => march.Kind is CentreMarch);

    /// <summary>Its holder's troops that are on their way.</summary>
    public List<March> Coming =>
        Turn.Marches.HeadingFor(Place).FindAll(march => march.Kind is SiteMarch && AllianceOf(march) == Holder);

    /// <summary>Those who are there, and who come; the first is the publisher.</summary>
    public List<March> Members =>
        [.. Garrison.Concat(Coming.Where(march => !march.IsSupply && march.Type != MarchType.Defend))
            .OrderBy(march => march.Id)];

    private JsonObject Own => _cell.Data.Need("site");

    private JsonObject Rules => Turn.Tables["territory"];

    public static bool IsSite(Cell cell) => cell.Data.ContainsKey("site");

    public static Site? At(Turn turn, Place place) => Of(turn, turn.Cells.At(place));

    public static Site? Of(Turn turn, Cell cell) =>
        IsSite(cell) ? turn.Once(cell.Place, () => new Site(turn, cell)) : null;

    /// <summary>Puts a building on the map, whatever it costs and whatever is there.</summary>
    public static Site Found(Alliance alliance, Place place, string buildId, bool isFinished = false)
    {
        var turn = alliance.Turn;
        var row = alliance.Turn.Tables["union_build"][buildId];
        var data = new JsonObject();
        data["info"] = new JsonObject { ["buildId"] = buildId, ["setTime"] = turn.Now, ["isActivity"] = Inactive };
        if (row.Int("p_type") > 0)
            (data["type"], data["lv"], data["num"]) = (row.Int("p_type"), row.Int("gather_lv"), row.Number("amount"));
        var site = turn.Hold(
            place, new Site(turn, new Cell(place, (CellKind)row.Int("map_type"), data, Alliance: alliance.Id)));
        (site.Own["holder"], site.Hp) = (alliance.Id, site.MaxHp * (isFinished ? 1 : site.Rules.Real("first_hp")));
        if (isFinished)
        {
            site.Own["finished"] = turn.Now;
            site.Activate(true);
            return site;
        }
        site.Own["clear"] = turn.Now + site.Rules.Number("site_time");
        site.Update();
        return site;
    }

    public void Activate(bool isActive)
    {
        if (isActive == IsActive)
            return;
        _cell.Data.Set("info.isActivity", isActive ? Active : Inactive);
        Store();
    }

    /// <summary>Another alliance has it from now on as if it had built it. Strangers who hold it stay.</summary>
    public void Pass(long heir, string buildId)
    {
        if (Holder == Builder)
        {
            Dismiss();
            Own["holder"] = heir;
        }
        _cell = _cell with { Alliance = heir };
        _cell.Data.Set("info.buildId", buildId);
        Update();
    }

    public void Demolish(Player by)
    {
        (Own["demolished"], Own["clear"]) = (1, Turn.Now + Rules.Number("demolition_time"));
        Dismiss(by);
        Update();
    }

    /// <summary>Sends its holder's troops home, or those of one lord.</summary>
    /// <param name="by">Who orders it; null when nobody does.</param>
    public void Dismiss(Player? by = null, long lord = 0) =>
        Garrison.Concat(Coming).Where(march => lord == 0 || march.Owner == lord).ToList()
            .ForEach(march => Turn.Marches.Dismiss(march, by));

    /// <summary>It is gone at once, and all who are in it turn home.</summary>
    /// <param name="by">Who orders it; null when nobody does.</param>
    public void Raze(Player? by = null)
    {
        Turn.Marches.StayingAt(Place).ForEach(march => Turn.Marches.Dismiss(march, by));
        (_isGone, Own["demolished"]) = (true, 1);
        Turn.Cells.Free(Place);
        Turn.Agenda.Cancel(nameof(UpdateSite), Place);
        Announce(Holder);
        Territory.Survey(Turn, Builder, Place.Kingdom);
    }

    /// <summary>What it has now is where its rate goes on from.</summary>
    private void Settle(double hp) => (Own["hp"], Own["since"]) = (hp, Turn.Now);

    public void Update()
    {
        if (_isGone)
            return;
        Settle(Hp);
        if (BurnSpeed > 0 && Hp == 0)
        {
            BurnDown();
            return;
        }
        if (Own.Number("clear") is > 0 and var end && end <= Turn.Now || Kind == CellKind.Resource && Amount < 1)
        {
            Raze();
            return;
        }
        var (formerHolder, wasFinished) = (Holder, IsFinished);
        var burns = SettleFire();
        if (!burns && Hp == MaxHp)
            Finish();
        Own["rate"] = burns ? -Math.Max(1, MaxHp / Rules.Number("burn_time")) : WorkRate();
        Store();
        Plan();
        if (IsFinished != wasFinished)
            Territory.Survey(Turn, Builder, Place.Kingdom);
        Announce(formerHolder);
    }

    [Due]
    private static void UpdateSite(Turn turn, string place) => At(turn, Place.Parse(place))?.Update();

    private long AllianceOf(March march) => Turn.Lords.Find(march.Owner)!.Alliance;

    /// <summary>The builders' work is done.</summary>
    private void Finish()
    {
        Dismiss();
        if (IsFinished || State == SiteState.Demolished)
            return;
        (Own["finished"], Own["clear"]) =
            (Turn.Now, Kind == CellKind.Resource ? Turn.Now + Rules.Number("centre_time") : 0);
    }

    private double WorkRate()
    {
        var rules = Turn.Tables["kelda_rule"];
        var least = Rules.Real("least_speed");
        var builders = Garrison.Sum(march => Math.Min(march.Army.Size, rules.Number("union_build_person")));
        return builders == 0 ? 0
            : MaxHp / Row.Real("build_time")
                * (least + (1 - least) * Math.Min(1, builders / rules.Real("union_build_all")));
    }

    private void Store()
    {
        _cell.Data.Set("info.groupbuildStatus", (int)State);
        _cell.Data.Set("info.memberNum", Turn.Marches.StayingAt(Place).Count);
        Turn.Cells.Put(_cell);
    }

    private void Plan()
    {
        var ashes = BurnSpeed > 0 ? Turn.Now + (long)Math.Ceiling(Hp / BurnSpeed) : 0;
        long[] moments = [Own.Number("clear"), Own.Number("fire_end"), Turn.Now + SecondsLeft, ashes];
        if (moments.Where(moment => moment > Turn.Now).ToList() is { Count: > 0 } ahead)
            Turn.Agenda.Set(nameof(UpdateSite), Place, ahead.Min());
        else
            Turn.Agenda.Cancel(nameof(UpdateSite), Place);
    }
}
