using System.Text.Json.Nodes;

namespace Movra.Server;

internal sealed partial class CellViews
{
    /// <summary>Returns everything that a cell's panel shows.</summary>
    /// <param name="from">The castle of the player who opens the panel.</param>
    public JsonObject GetDetails(Cell cell, Place from)
    {
        var reply = PositionRecord(cell);
        reply["distance"] = Routes.Distance(tx, from, cell.Place);
        if (cell.Kind == CellKind.Empty)
            return reply;
        var level = cell.Data.Int("lv");
        var lord = cell.OwnerId == 0 ? null : tx.Lords.Find(cell.OwnerId);
        var (name, detail) = cell.Kind switch
        {
            CellKind.Castle or CellKind.Camp => ("mapCityDetail", GetLordDetails(lord!)),
            CellKind.Resource =>
                ("mapResDetail",
                    new() { ["uid"] = lord?.Uidk, ["lv"] = level, ["maxNum"] = AmountLeft(cell).ToString() }),
            CellKind.Monster =>
                ("mapNpcDetail", new() { ["id"] = IdOf(cell), ["lv"] = level, ["hp"] = FullLife.ToString() }),
            CellKind.Lair => ("mapBossDetail", new() { ["id"] = IdOf(cell), ["lv"] = level }),
            CellKind.Wonder => ("mapWonderDetail", Wonder.Of(tx, cell).GetDetails()),
            CellKind.Mine => ("mapGroupOreDetail", new() { ["id"] = cell.Data.Int("id"), ["lv"] = level }),
            _ => ("mapFlagDetail", new JsonObject { ["buildId"] = cell.Data.Text("info.buildId") }),
        };
        var site = Site.Of(tx, cell);
        if (Alliance.Find(tx, lord?.AllianceId ?? site?.HolderId ?? cell.AllianceId) is { } alliance)
        {
            (detail["gid"], detail["gSName"], detail["gImg"]) =
                (alliance.Id.ToString(), alliance.Tag, BannerOf(alliance));
            (detail["gname"], detail["gFName"], detail["gKid"]) = (alliance.Name, alliance.Name, alliance.Kingdom);
        }
        if (lord != null && Alliance.Find(tx, lord.AllianceId) is { } ownAlliance)
            (detail["guildOrder"], detail["unionTitle"]) =
                ($"{(int)ownAlliance.RankOf(lord.Id)}", ownAlliance.MemberData(lord.Id).Int("title"));
        if (cell.Data.ContainsKey(Invasion.BossMark))
            detail["endTime"] = $"{tx.Cells.DayEnd}";
        if (cell.Kind == CellKind.Castle && lord!.Looks.Text("signs.jail") != "")
            detail["jailList"] = new JsonArray(
                [.. new Prison(tx.GetPlayer(lord.Id)).Prisoners.Select(static prisoner => new JsonObject
                {
                    ["k"] = prisoner.Player.Name, ["v"] = $"{prisoner.Record.Long("ransom")}",
                    ["uid"] = prisoner.Player.Uidk, ["name"] = prisoner.Player.Name,
                    ["head"] = prisoner.Player.Data.Text("lord.head"),
                })]);
        if (cell.Kind == CellKind.Lair)
            detail["power"] = tx.Tables["kelda_lair"][IdOf(cell)].Text("power");
        if (Rebellion.GetPortalDetails(tx, cell) is { } portal)
            reply["mapRebelDetail"] = portal;
        if (cell.Kind == CellKind.Camp && lord!.Place == from)
            detail.Merge(tx.Marches.StayingAt(cell.Place)[0].Army.ToFormation());
        detail.Merge(site?.GetDetails(from) ?? cell.Data.Tree("detail") ?? []);
        (reply[name], reply["cell"]) = (detail, GetRecord(cell));
        return reply;
    }

    private JsonObject GetLordDetails(LordSummary lord)
    {
        // In the ancient realm, "kid" is the realm itself. Clients read the lord's home kingdom from the field that
        // AddHomeKingdom adds.
        var kingdom = Territory.IsAncientRealm(tx, lord.Place.Kingdom) ? lord.Place.Kingdom : lord.HomeKingdom;
        var detail = new JsonObject
        {
            ["uid"] = lord.Uidk, ["name"] = lord.Name, ["kid"] = kingdom, ["lv"] = lord.Castle,
            ["power"] = lord.Power.ToString(), ["killNum"] = lord.Kills.ToString(),
            ["vipLv"] = lord.Looks.Int("vip_lv"), ["head"] = lord.Looks.Text("head"),
            ["pHead"] = lord.Looks.Int("p_head"), ["countryCode"] = lord.Looks.Text("country_code"),
            ["titleStr"] = $"{lord.Looks.Int("titleId")}",
        };
        detail.Merge(lord.Looks.Tree(Court.TitleGrant) ?? []);
        AddHomeKingdom(lord, detail, []);
        return detail;
    }
}
