using System.Text.Json.Nodes;

namespace Movra.Server;

// JSON for clients: the march on the map, in lists and in the watchtower's reports.
internal sealed partial class March
{
    /// <summary>
    /// Returns the march as the map shows it to all players. A staying army's end time equals its start time, so that
    /// clients raise no alarm.
    /// </summary>
    public JsonObject MapView()
    {
        var view = GetCommonFields();
        var lord = Tx.Lords.Find(OwnerId)!;
        var end = Phase == MarchPhase.Staying ? Start : End;
        (view["id"], view["tp"], view["to"], view["startTime"], view["endTime"]) =
            ($"{Id}", (int)Type, (int)Phase, Start, end);
        (view["name"], view["distance"], view["posZList"]) =
            (lord.Name, Routes.Length(Route), ToPoints(Routes.Zones(Route)));
        if (Alliance.Find(Tx, lord.AllianceId) is { } alliance)
            (view["gid"], view["gName"]) = ($"{alliance.Id}", alliance.Tag);
        if (Tx.Lords.Find(TargetLordId) is { AllianceId: not 0 } targetLord)
            view["dstGid"] = $"{targetLord.AllianceId}";
        new CellViews(Tx).AddHomeKingdom(lord, view, view);
        return view;
    }

    /// <summary>Returns the march as an entry in its lord's queue.</summary>
    public JsonObject QueueView()
    {
        var entry = GetCommonFields();
        (entry["marchId"], entry["marchTp"], entry["marchTo"], entry["sTime"], entry["eTime"]) =
            ($"{Id}", (int)Type, (int)Phase, Start, End);
        entry["formation"] = Army.ToFormation();
        entry.Merge(Data.Tree("queue") ?? []);
        return entry;
    }

    /// <summary>
    /// Returns an entry for the list of armies in a rally or garrison. Start and end are 0 once the army has arrived.
    /// </summary>
    public JsonObject MemberView()
    {
        var member = Army.ToFormation();
        var lord = Tx.Lords.Find(OwnerId)!;
        var isOnItsWay = Phase == MarchPhase.Out;
        var tag = Alliance.Find(Tx, lord.AllianceId)?.Tag ?? "";
        member.Merge(new JsonObject
        {
            ["uid"] = lord.Uidk, ["name"] = lord.Name, ["head"] = lord.Looks.Text("head"),
                ["gId"] = $"{lord.AllianceId}",
            ["gName"] = tag, ["SgName"] = tag, ["k"] = lord.Place.Kingdom, ["x"] = lord.Place.X, ["y"] = lord.Place.Y,
            ["sum"] = Army.Size,
            ["marchId"] = $"{Id}", ["startTime"] = isOnItsWay ? Start : 0, ["endTime"] = isOnItsWay ? End : 0,
            ["MarchArriveTime"] = isOnItsWay ? 0 : Start,
        });
        return member;
    }

    /// <summary>Returns what the target lord's watchtower reports about the march.</summary>
    public JsonObject Sighting(Watchtower watcher)
    {
        var (lord, (k, x, y)) = (Lord, Target);
        // Only the leader's march is reported for a rally, so this adds the members' armies. Heroes that several lords
        // have brought are listed once.
        List<March> armies = Type == MarchType.Rally ? [this, .. new Rally(this).MemberArmies] : [this];
        var army = armies.Select(static march => march.Army).Aggregate(static (all, other) => all.CombineWith(other));
        var heroes = armies.SelectMany(static march => march.Army.Heroes.Select(hero => march.Lord.FindHero(hero)))
            .OfType<Hero>().DistinctBy(static hero => hero.Id);
        var facts = new JsonObject
        {
            ["end_time"] = End, ["tp"] = Data.Int("queue.mapTp"), ["c_k"] = k, ["c_x"] = x, ["c_y"] = y,
            ["k"] = Route[0].Kingdom, ["x"] = Route[0].X, ["y"] = Route[0].Y, ["name"] = lord.Name,
            ["g_name"] = lord.Alliance?.Tag ?? "",
            ["uidk"] = lord.Uidk, ["head"] = lord.Data.Text("lord.head"), ["p_head"] = lord.Data.Int("lord.p_head"),
            ["have_lord"] = Army.HasLord ? 2 : 1, ["hero_num"] = army.Heroes.Count,
            ["soldier_num"] = army.Size, ["soldier_num_e"] = watcher.Estimate(army.Size),
            ["soldier"] = army.Soldiers.ToTree(),
            ["soldier_info_e"] = army.Soldiers.Select(kind => (kind.Id, watcher.Estimate(kind.Amount))).ToTree(),
            ["soldier_type"] = new JsonArray([.. army.Soldiers.Select(kind => (JsonNode)kind.Id[1..])]),
            ["hero"] = new JsonObject(heroes.Select(hero =>
                KeyValuePair.Create(hero.Id, (JsonNode?)new JsonObject { ["lv"] = hero.Level, ["star"] = hero.Star }))),
        };
        return new JsonObject
        {
            ["marching_id"] = $"{Id}", ["type"] = (int)Handler.Alert, ["time"] = Start,
            ["offensive"] = watcher.GetVisibleFacts(facts),
        };
    }

    public static JsonArray ToPoints(IEnumerable<(int X, int Y)> points) =>
        [.. points.Select(at => new JsonObject { ["x"] = at.X, ["y"] = at.Y })];

    private JsonObject GetCommonFields()
    {
        var route = Route;
        return new JsonObject
        {
            ["kid"] = route[0].Kingdom, ["uid"] = Player.UidkOf(OwnerId),
            ["dstUid"] = TargetLordId == 0 ? "" : Player.UidkOf(TargetLordId), ["startPosX"] = route[0].X,
            ["startPosY"] = route[0].Y, ["endPosX"] = route[^1].X, ["endPosY"] = route[^1].Y,
            ["posPath"] = ToPoints(route.Select(at => (at.X, at.Y))), ["massId"] = RallyId, ["emoji"] =
            Data.Text("emoji"),
        };
    }
}
