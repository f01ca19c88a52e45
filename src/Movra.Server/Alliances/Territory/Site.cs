using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// A building of an alliance: a fort, flag or resource centre. Its durability is stored as a value, a rate and a start
/// time. <see cref="Update"/> applies the consequences of any change and schedules the next update.
/// </summary>
internal sealed partial class Site
{
    private const int Inactive = 1, Active = 2;

    private Cell _cell;
    private bool _isGone;

    private Site(Transaction tx, Cell cell) => (Tx, _cell) = (tx, cell);

    public Transaction Tx { get; }

    public Place Place => _cell.Place;

    public CellKind Kind => _cell.Kind;

    public long BuilderId => _cell.AllianceId;

    /// <summary>
    /// The id of the alliance whose armies are in the building; if there are none, of the alliance that built it.
    /// </summary>
    public long HolderId => Data.Long("holder");

    public string BuildId => _cell.Data.Text("info.buildId");

    public JsonNode Row => Tx.Tables["union_build"][BuildId]!;

    public long MaxHp => Row.Long(Territory.IsAncientRealm(Tx, Place.Kingdom) ? "ancient_hp" : "build_hp");

    public double Hp
    {
        get => Math.Clamp(
            Math.Round(Data.Double("hp") + Data.Double("rate") * (Tx.Now - Data.Long("since")), 3), 0, MaxHp);
        set => SetHp(value);
    }

    /// <summary>
    /// The amount left in a resource centre. What an army gathers is subtracted only when the army leaves.
    /// </summary>
    public long AmountLeft
    {
        get => _cell.Data.Long("num");
        set => _cell.Data["num"] = value;
    }

    public long UnclaimedAmount => AmountLeft - Gatherers.Sum(march => march.Data.Long("aim"));

    public bool IsFinished => Data.Long("finished") > 0;

    public bool IsActive => _cell.Data.Int("info.isActivity") == Active;

    public long BurnSpeed => (long)Math.Max(0, -Data.Double("rate"));

    /// <summary>Seconds until the construction or repair is complete; 0 while nobody works on the building.</summary>
    public long SecondsLeft => Data.Double("rate") is > 0 and var rate ? (long)Math.Ceiling((MaxHp - Hp) / rate) : 0;

    public SiteState State =>
        Data.Int("demolished") == 1 ? SiteState.Demolished
        : BurnSpeed > 0 ? SiteState.Burning
        : !IsFinished ? SiteState.UnderConstruction
        : Kind == CellKind.Resource ? Gatherers.Count > 0 ? SiteState.BeingGathered : SiteState.Available
        : Hp < MaxHp ? SiteState.Damaged
        : SiteState.Intact;

    public List<March> Garrison => Tx.Marches.StayingAt(Place).FindAll(march => march.Handler is SiteMarch);

    public List<March> Gatherers => Tx.Marches.StayingAt(Place).FindAll(march => march.Handler is CentreMarch);

    /// <summary>The holder's armies that are on their way to the building.</summary>
    public List<March> Incoming =>
        Tx.Marches.HeadingFor(Place).FindAll(march => march.Handler is SiteMarch && AllianceOf(march) == HolderId);

    /// <summary>
    /// The armies in the building, and those on their way that will neither merge with them nor take command. The
    /// leader's army is the first. The leader, whom clients call the "publisher", is the one of these lords who took
    /// command last or, if none of them has, who set out first.
    /// </summary>
    public List<March> Armies =>
        [.. Garrison.Concat(Incoming.Where(march => !march.JoinsOwnTroops && march.Type != MarchType.Defend))
            .OrderByDescending(march => march.Type == MarchType.Defend ? march.Start : 0).ThenBy(march => march.Id)];

    private JsonObject Data => _cell.Data.GetOrAdd("site");

    private JsonObject Rules => Tx.Tables["territory"];

    public static bool IsSite(Cell cell) => cell.Data.ContainsKey("site");

    public static Site? At(Transaction tx, Place place) => Of(tx, tx.Cells.At(place));

    public static Site? Of(Transaction tx, Cell cell) =>
        IsSite(cell) ? tx.GetOrLoad(cell.Place, () => new Site(tx, cell)) : null;

    /// <summary>Puts a building on the map without charging for it or checking its position.</summary>
    public static Site Create(Alliance alliance, Place place, string buildId, bool isFinished = false)
    {
        var tx = alliance.Tx;
        var row = alliance.Tx.Tables["union_build"][buildId];
        var data = new JsonObject();
        data["info"] = new JsonObject { ["buildId"] = buildId, ["setTime"] = tx.Now, ["isActivity"] = Inactive };
        if (row.Int("p_type") > 0)
            (data["type"], data["lv"], data["num"]) = (row.Int("p_type"), row.Int("gather_lv"), row.Long("amount"));
        var site = tx.Track(
            place, new Site(tx, new Cell(place, (CellKind)row.Int("map_type"), data, AllianceId: alliance.Id)));
        (site.Data["holder"], site.Hp) = (alliance.Id, site.MaxHp * (isFinished ? 1 : site.Rules.Double("first_hp")));
        if (isFinished)
        {
            site.Data["finished"] = tx.Now;
            site.SetActive(true);
            return site;
        }
        site.Data["clear"] = tx.Now + site.Rules.Long("site_time");
        site.Update();
        return site;
    }

    public void SetActive(bool isActive)
    {
        if (isActive == IsActive)
            return;
        _cell.Data.Set("info.isActivity", isActive ? Active : Inactive);
        SaveCell();
    }

    /// <summary>
    /// Transfers the building to another alliance, as if that alliance had built it. Enemy armies in the building stay.
    /// </summary>
    public void PassTo(long heir, string buildId)
    {
        if (HolderId == BuilderId)
        {
            Dismiss();
            Data["holder"] = heir;
        }
        _cell = _cell with { AllianceId = heir };
        _cell.Data.Set("info.buildId", buildId);
        Update();
    }

    public void Demolish(Player by)
    {
        (Data["demolished"], Data["clear"]) = (1, Tx.Now + Rules.Long("demolition_time"));
        Dismiss(by);
        Update();
    }

    /// <summary>Sends the holder's armies home, or only those of one lord.</summary>
    /// <param name="by">The player who gives the order; null if nobody does.</param>
    public void Dismiss(Player? by = null, long lord = 0) =>
        Garrison.Concat(Incoming).Where(march => lord == 0 || march.OwnerId == lord).ToList()
            .ForEach(march => Tx.Marches.Dismiss(march, by));

    /// <summary>Removes the building at once and sends all armies in it home.</summary>
    /// <param name="by">The player who gives the order; null if nobody does.</param>
    public void Raze(Player? by = null)
    {
        Tx.Marches.StayingAt(Place).ForEach(march => Tx.Marches.Dismiss(march, by));
        (_isGone, Data["demolished"]) = (true, 1);
        Tx.Cells.Restore(Place);
        Tx.Scheduler.Cancel(nameof(UpdateSite), Place);
        PushView(HolderId);
        Territory.UpdateLand(Tx, BuilderId, Place.Kingdom);
    }

    /// <summary>Sets the current durability, which continues to change at the stored rate.</summary>
    private void SetHp(double hp) => (Data["hp"], Data["since"]) = (hp, Tx.Now);

    public void Update()
    {
        if (_isGone)
            return;
        SetHp(Hp);
        if (BurnSpeed > 0 && Hp == 0)
        {
            BurnDown();
            return;
        }
        if (Data.Long("clear") is > 0 and var end && end <= Tx.Now || Kind == CellKind.Resource && AmountLeft < 1)
        {
            Raze();
            return;
        }
        var (formerHolder, wasFinished) = (HolderId, IsFinished);
        var isBurning = UpdateFire();
        if (!isBurning && Hp == MaxHp)
            Finish();
        Data["rate"] = isBurning ? -Math.Max(1, MaxHp / Rules.Long("burn_time")) : WorkRate();
        SaveCell();
        ScheduleUpdate();
        if (IsFinished != wasFinished)
            Territory.UpdateLand(Tx, BuilderId, Place.Kingdom);
        PushView(formerHolder);
    }

    [Scheduled]
    private static void UpdateSite(Transaction tx, string place) => At(tx, Place.Parse(place))?.Update();

    private long AllianceOf(March march) => Tx.Lords.Find(march.OwnerId)!.AllianceId;

    /// <summary>
    /// Called when the building has its full durability. Sends the builders home and, after its construction, marks the
    /// building as finished.
    /// </summary>
    private void Finish()
    {
        Dismiss();
        if (IsFinished || State == SiteState.Demolished)
            return;
        (Data["finished"], Data["clear"]) =
            (Tx.Now, Kind == CellKind.Resource ? Tx.Now + Rules.Long("centre_time") : 0);
    }

    private double WorkRate()
    {
        var generalRules = Tx.Tables["kelda_rule"];
        var minSpeed = Rules.Double("least_speed");
        var soldiers = Garrison.Sum(march => Math.Min(march.Army.Size, generalRules.Long("union_build_person")));
        return soldiers == 0 ? 0
            : MaxHp / Row.Double("build_time")
                * (minSpeed + (1 - minSpeed) * Math.Min(1, soldiers / generalRules.Double("union_build_all")));
    }

    private void SaveCell()
    {
        _cell.Data.Set("info.groupbuildStatus", (int)State);
        _cell.Data.Set("info.memberNum", Tx.Marches.StayingAt(Place).Count);
        Tx.Cells.Put(_cell);
    }

    private void ScheduleUpdate()
    {
        var burnDownTime = BurnSpeed > 0 ? Tx.Now + (long)Math.Ceiling(Hp / BurnSpeed) : 0;
        long[] times = [Data.Long("clear"), Data.Long("fire_end"), Tx.Now + SecondsLeft, burnDownTime];
        if (times.Where(time => time > Tx.Now).ToList() is { Count: > 0 } futureTimes)
            Tx.Scheduler.Schedule(nameof(UpdateSite), Place, futureTimes.Min());
        else
            Tx.Scheduler.Cancel(nameof(UpdateSite), Place);
    }
}
