/*
 * Supplies the kingdom map with wonders, alliance buildings, battle markers and allies' positions.
 * getMapViewPos collects the cells of one kingdom, describes each with DescribeCell, and then adds
 * the alliances that hold them. The leader's choice in setMapViewFlag is stored in the alliance's
 * data as "map_view", and getMapViewPos reads it there to decide who receives positions.
 */
using System.Text.Json.Nodes;

namespace Movra.Server;

internal sealed partial class GroupAction
{
    /// <summary>
    /// Sent for land that an alliance holds if the cell stores no "info.isActivity" of its own.
    /// </summary>
    private const int ActiveClaim = 2;

    /// <summary>
    /// Returns the types of monsters. Unless "new" is 1, also returns the kingdom's wonders and alliance buildings, and
    /// the positions of the player's allies.
    /// </summary>
    public void getMapViewPos()
    {
        Reply["npc_ids"] = new JsonArray(
            [.. Tables["wilds"].At("monsters.types")!.AsArray().Select(type => (JsonNode)type!.ToString())]);
        if (Form.Int("new") == 1)
            return;
        // If the request names no positive kingdom, uses the one where the player's lord is placed
        // now.
        var kingdom = Form.Int("kid") is > 0 and var requestedKingdom
            ? requestedKingdom : Tx.Lords.Find(Player.Id)!.Place.Kingdom;
        // The number may come from the client, so it must be in the table before anything is
        // queried with it.
        if (!Tables["kingdoms"].ContainsKey(kingdom.ToString()))
            throw RefusalException.Impossible();
        // The second query leaves out cells without an alliance, so only wonders can appear here
        // with alliance 0.
        List<Cell> cells =
            [.. new LandClaims(Tx).Wonders(kingdom),
                .. Tx.Cells.Where("kingdom = @0 AND alliance <> 0", kingdom).Where(Site.IsSite)];
        Reply["map"] = new JsonArray([.. cells.Select(DescribeCell)]);
        // An open wonder counts as opening now, so "openTime" is the earliest of these times. If
        // Now is 1000 and the wonders open at 5000 and 8000, it is 5000; if one of them is open
        // already, it is 1000. Without such wonders, DefaultIfEmpty makes it 0 where Min would
        // otherwise throw.
        var openings = Wonder.AllOf(Tx, kingdom).Where(wonder => wonder.ClosesWhenWon)
            .Select(wonder => (wonder.Id, Time: wonder.IsOpen ? Now : wonder.NextOpening)).ToList();
        (Reply["wonderOpenTime"], Reply["openTime"]) =
            (openings.ToTree(), openings.Select(static opening => opening.Time).DefaultIfEmpty().Min());
        Reply["mini_map_fire_list"] = FieldBattle.RecentMarkers(Tx, (int)kingdom).DeepClone();
        var holders = new JsonObject();
        // Lists each holder once, however many cells it has. OfType drops the nulls that Find
        // returns for IDs without an alliance.
        foreach (var holder in cells.Select(cell => cell.AllianceId).Distinct().Select(id => Alliance.Find(Tx, id))
            .OfType<Alliance>())
            holders[holder.Id.ToString()] = new JsonObject
            {
                ["g_img"] = holder.Settings.Text("g_img"), ["gKid"] = holder.Kingdom,
                ["colorId"] = AncientRealm.ColourOf(Tx, holder.Kingdom),
            };
        Reply["groupList"] = holders;
        if (Player.Alliance is not { } alliance)
            return;
        var visibility = alliance.Data.Int("map_view");
        Reply["view"] = visibility;
        var positionsByRank = new JsonObject();
        // Groups positions by the member's rank as a number, each as kingdom, x and y, and creates
        // a rank's array on its first member. If the player may not see them, "pos" is still sent,
        // but empty.
        foreach (var member in alliance.Members.Where(member =>
            member.Id != Player.Id && (visibility == 0 || Player.AllianceRank >= AllianceRank.R4)))
            (positionsByRank[$"{(int)alliance.RankOf(member.Id)}"] ??= new JsonArray()).AsArray()
                .Add(new JsonArray(member.Place.Kingdom, member.Place.X, member.Place.Y));
        Reply["pos"] = positionsByRank;
    }

    /// <summary>
    /// Sets who sees the members' positions on the map: all members ("view" 0), or only members of rank R4 and the
    /// leader (1).
    /// </summary>
    public void setMapViewFlag()
    {
        if (Player.Alliance is not { } alliance || Player.AllianceRank != AllianceRank.Leader)
            throw RefusalException.Impossible();
        // The value is limited to 0 or 1, which are the two cases that getMapViewPos
        // distinguishes.
        var visibility = Form.Int("view", 0, 1);
        (alliance.Data["map_view"], Reply["view"]) = (visibility, visibility);
    }

    private JsonNode DescribeCell(Cell cell)
    {
        return new JsonObject
        {
            ["x"] = cell.Place.X, ["y"] = cell.Place.Y, ["mapTp"] = (int)cell.Kind, ["id"] = CellViews.IdOf(cell),
            ["buildId"] = cell.Data.Text("info.buildId"),
            ["gId"] = cell.AllianceId == 0 ? "" : cell.AllianceId.ToString(),
            // Clients give contested land to the oldest claim, and a wonder's land always belongs to the wonder.
            ["setTime"] = cell.Kind == CellKind.Wonder ? 0 : cell.Data.Long("info.setTime"),
            ["isActivity"] = cell.AllianceId == 0 ? 0 : (int?)cell.Data.At("info.isActivity") ?? ActiveClaim,
        };
    }
}
