/*
 * Handles the building, viewing, manning, repair, burning and removal of alliance buildings. Most
 * requests use the Site property, which looks the building up by the requested position and
 * refuses the request if there is none. Helpers then check the player's role: an officer of the
 * builder, or the lord whose army leads there. Repairs and speed-ups turn an item's effect into
 * hit points and apply them through ChangeHp, which also updates the building.
 */
using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>
/// Requests about alliance buildings. Changes to a building are pushed to the alliance that built it and to the one
/// that holds it.
/// </summary>
internal sealed class SiteMessages : SocketAction
{
    private const int BuildItemType = 431, BurnItemType = 432, RepairItemType = 510;

    private Place RequestedPlace => new(Body.Int("k"), Body.Int("x"), Body.Int("y"));

    /// <summary>
    /// Null covers both an unknown kingdom and a position without a building, so that callers can
    /// treat them alike. The kingdom is checked before the lookup.
    /// </summary>
    private Site? RequestedSite =>
        Tables["kingdoms"].ContainsKey($"{RequestedPlace.Kingdom}") ? Site.At(Tx, RequestedPlace) : null;

    /// <summary>
    /// Looked up once and then kept, so that all steps of a request change and report the same
    /// object.
    /// </summary>
    private Site Site => field ??= RequestedSite ?? throw new RefusalException("msg_target_disappeared");

    public void REQ_GROUP_BUILD()
    {
        // A player can only build in the kingdom where his city stands now.
        if (RequestedPlace.Kingdom != Player.Place.Kingdom)
            throw new RefusalException("Maincity_305");
        var site = new Territory(RequireOfficer(Player.AllianceId), RequestedPlace.Kingdom)
            .StartBuilding(Player, RequestedPlace, GetId("buildId"));
        SendWithPlace(AckGroupBuildSuccess,
            new JsonObject { ["mapTp"] = $"{(int)site.Kind}", ["buildId"] = site.BuildId });
    }

    /// <summary>
    /// Sends the details of a building that a screen shows. Sends nothing if the building is missing, because it may
    /// have just been destroyed.
    /// </summary>
    public void REQ_GROUP_BUILD_VIEW()
    {
        if (RequestedSite is { } site)
            Send(AckGroupBuildView, site.View(Player.AllianceId));
    }

    /// <summary>
    /// Passes the player's own id, so no leadership is needed to withdraw his own armies.
    /// </summary>
    public void REQ_GROUP_BUILD_BACK() => Site.Dismiss(Player, Player.Id);

    public void REQ_GROUP_BUILD_DISMISS() => RequireLedSite().Dismiss(Player);

    /// <summary>
    /// Leadership is checked first. An id that belongs to no player gives 0 and is refused.
    /// </summary>
    public void REQ_GROUP_BUILD_REPATRIATE() =>
        RequireLedSite().Dismiss(Player, Player.IdOf(Body.Text("uid")) is > 0 and var lord
            ? lord : throw RefusalException.Impossible());

    public void REQ_GROUP_BUILD_REMOVE()
    {
        RequireOfficer(Site.BuilderId);
        // The pattern joins the three states, so the building must be in one of them and must also
        // not be a resource.
        Require(
            Site.Kind != CellKind.Resource
            && Site.State is SiteState.UnderConstruction or SiteState.Intact or SiteState.Damaged);
        Site.Demolish(Player);
    }

    /// <summary>Repairs a building with items, which are bought with the alliance's points and used at once.</summary>
    public void REQ_GROUP_BUILD_ADD_HP()
    {
        // The alliance that built the site pays, even if another one holds it now, so the player
        // must be an officer of the builder.
        var alliance = RequireOfficer(Site.BuilderId);
        var count = Body.Long("num");
        var priceRow = Tables["item_sell"][GetId("itemId")];
        var hpPerItem = GetItemEffect(RepairItemType, "build_hp");
        Require(Site is { IsFinished: true, State: SiteState.Burning or SiteState.Damaged });
        // The lower bound matters because a count of 0 or less would cost nothing or give points
        // back. The upper bound comes from the item's price row.
        Require(count >= 1 && count <= priceRow.Long("POINT_U_limit"));
        // The price grows with the count: 3 items at 50 points each cost 150.
        alliance.Spend(
            new JsonObject { [Alliance.ScoreResource] = count * priceRow.Long("POINT_U") }, Alliance.SpentOnRepair,
            Site.BuildId,
            Tx.Lords.Find(Player.Id)!);
        // Adds the purchase to the last log entry, so this must directly follow Spend, which is
        // expected to have just written that entry.
        alliance.SpendingLog[^1]!["buyList"] = new JsonObject { [GetId("itemId")] = count };
        ChangeHp(count * hpPerItem);
        Send(AckGroupBuildStatusInfo, Site.GetPublicView());
    }

    public void REQ_GROUP_BUILD_QUICK()
    {
        Require(Site.State == SiteState.UnderConstruction && Site.HolderId == Player.AllianceId);
        // Converts the saved seconds into hit points at the present building rate. With 4000
        // missing and 1200 seconds left, an item of 600 seconds adds 600 * 4000 / 1200 = 2000.
        ChangeHp(UseSpeedUp(BuildItemType, "spd_build", Site.SecondsLeft, "build_time_limit") * (Site.MaxHp - Site.Hp)
            / Site.SecondsLeft);
        SendWithPlace(
            AckGroupBuildQuickInfo,
            new JsonObject { ["hp"] = (long)Site.Hp, ["maxHp"] = Site.MaxHp, ["buildLastTime"] = Site.SecondsLeft });
    }

    public void REQ_GROUP_BUILD_BURN_QUICK()
    {
        // Only the alliance that holds a building it didn't build can hasten the burning.
        Require(Site.HolderId != Site.BuilderId && Site.HolderId == Player.AllianceId);
        // The time left is rounded up to whole seconds: 1000 hit points at a speed of 3 give 334.
        // An item of 60 seconds then removes 60 * 3 = 180 hit points.
        ChangeHp(-UseSpeedUp(BurnItemType, "burn", (long)Math.Ceiling(Site.Hp / Site.BurnSpeed),
            "burn_time_limi") * Site.BurnSpeed);
        SendWithPlace(AckGroupBuildBurnQuickInfo,
            new JsonObject { ["hp"] = (long)Site.Hp, ["burnSpeed"] = Site.BurnSpeed });
    }

    private static void Require(bool condition)
    {
        if (!condition)
            throw RefusalException.Impossible();
    }

    /// <summary>
    /// Adds the requested position to the given body itself, so callers pass a new object.
    /// </summary>
    private void SendWithPlace(Shell.Pb3.Proto.Types.No number, JsonObject body)
    {
        (body["k"], body["x"], body["y"]) = (RequestedPlace.Kingdom, RequestedPlace.X, RequestedPlace.Y);
        Send(number, body);
    }

    /// <summary>
    /// Being an officer isn't enough: the player must belong to exactly the given alliance and have
    /// rank R4 or higher.
    /// </summary>
    private Alliance RequireOfficer(long alliance) =>
        Player.Alliance is { } playerAlliance && playerAlliance.Id == alliance && Player.AllianceRank >= AllianceRank.R4
            ? playerAlliance
            : throw new RefusalException("msg_leaderNofficer_only");

    /// <summary>
    /// The first army in the list counts as the leader's. A building without armies has no leader,
    /// so everyone is refused.
    /// </summary>
    private Site RequireLedSite() =>
        Site.Armies is [var leader, ..] && leader.OwnerId == Player.Id
            ? Site
            : throw new RefusalException("garrison_leader_only");

    /// <summary>
    /// Refuses an item of another type, so that a burning item, for example, can't speed up
    /// construction.
    /// </summary>
    private long GetItemEffect(int type, string effect) =>
        Tables["item"][GetId("itemId")] is { } item && item.Int("type") == type ? item.Long("effect." + effect)
            : throw new RefusalException("msg_use_failed");

    /// <summary>
    /// Uses an item, which is bought if the player has none, and returns the seconds that it saves. Refuses the request
    /// if too little time is left.
    /// </summary>
    private long UseSpeedUp(int type, string effect, long secondsLeft, string minTimeKey)
    {
        if (secondsLeft < Tables["kelda_rule"].Long(minTimeKey))
            throw new RefusalException("msg_ban_acc");
        var seconds = GetItemEffect(type, effect);
        Player.UseOrBuy(GetId("itemId"), 1);
        return seconds;
    }

    /// <summary>
    /// Takes a negative number for damage. Hit points keep their fraction here, and replies cut it
    /// off.
    /// </summary>
    private void ChangeHp(double hp)
    {
        Site.Hp += hp;
        Site.Update();
    }
}
