using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>
/// Orders about the buildings of alliances. Whatever changes in one is pushed to its builders and its holders.
/// </summary>
internal sealed class SiteMessages : SocketAction
{
    private const int BuildItem = 431, BurnItem = 432, RepairItem = 510;

    private Place Named => new(Body.Int("k"), Body.Int("x"), Body.Int("y"));

    private Site? Found => Tables["kingdoms"].ContainsKey($"{Named.Kingdom}") ? Site.At(Tx, Named) : null;

    private Site Site => field ??= Found ?? throw new RefusalException("msg_target_disappeared");

    public void REQ_GROUP_BUILD()
    {
        if (Named.Kingdom != Player.Place.Kingdom)
            throw new RefusalException("Maincity_305");
        var site = new Territory(Commanded(Player.AllianceId), Named.Kingdom).Begin(Player, Named, Id("buildId"));
        Answer(AckGroupBuildSuccess, new JsonObject { ["mapTp"] = $"{(int)site.Kind}", ["buildId"] = site.BuildId });
    }

    /// <summary>Screens ask by themselves, and may do so just after a building has gone.</summary>
    public void REQ_GROUP_BUILD_VIEW()
    {
        if (Found is { } site)
            Send(AckGroupBuildView, site.View(Player.AllianceId));
    }

    public void REQ_GROUP_BUILD_BACK() => Site.Dismiss(Player, Player.Id);

    public void REQ_GROUP_BUILD_DISMISS() => Led().Dismiss(Player);

    public void REQ_GROUP_BUILD_REPATRIATE() =>
        Led().Dismiss(Player, Player.IdOf(Body.Text("uid")) is > 0 and var lord
            ? lord : throw RefusalException.Impossible());

    public void REQ_GROUP_BUILD_REMOVE()
    {
        Commanded(Site.Builder);
        Expect(
            Site.Kind != CellKind.Resource && Site.State is SiteState.Rising or SiteState.Whole or SiteState.Damaged);
        Site.Demolish(Player);
    }

    /// <summary>The items are bought with the alliance's points and used at once.</summary>
    public void REQ_GROUP_BUILD_ADD_HP()
    {
        var alliance = Commanded(Site.Builder);
        var count = Body.Long("num");
        var sale = Tables["item_sell"][Id("itemId")];
        var effect = Effect(RepairItem, "build_hp");
        Expect(Site is { IsFinished: true, State: SiteState.Burning or SiteState.Damaged });
        Expect(count >= 1 && count <= sale.Long("POINT_U_limit"));
        alliance.Spend(
            new JsonObject { [Alliance.Score] = count * sale.Long("POINT_U") }, Alliance.SpentOnRepair, Site.BuildId,
            Tx.Lords.Find(Player.Id)!);
        alliance.SpendingLog[^1]!["buyList"] = new JsonObject { [Id("itemId")] = count };
        Change(count * effect);
        Send(AckGroupBuildStatusInfo, Site.Status());
    }

    public void REQ_GROUP_BUILD_QUICK()
    {
        Expect(Site.State == SiteState.Rising && Site.Holder == Player.AllianceId);
        Change(Use(BuildItem, "spd_build", Site.SecondsLeft, "build_time_limit") * (Site.MaxHp - Site.Hp)
            / Site.SecondsLeft);
        Answer(
            AckGroupBuildQuickInfo,
            new JsonObject { ["hp"] = (long)Site.Hp, ["maxHp"] = Site.MaxHp, ["buildLastTime"] = Site.SecondsLeft });
    }

    public void REQ_GROUP_BUILD_BURN_QUICK()
    {
        Expect(Site.Holder != Site.Builder && Site.Holder == Player.AllianceId);
        Change(-Use(BurnItem, "burn", (long)Math.Ceiling(Site.Hp / Site.BurnSpeed), "burn_time_limi") * Site.BurnSpeed);
        Answer(AckGroupBuildBurnQuickInfo, new JsonObject { ["hp"] = (long)Site.Hp, ["burnSpeed"] = Site.BurnSpeed });
    }

    private static void Expect(bool condition)
    {
        if (!condition)
            throw RefusalException.Impossible();
    }

    private void Answer(Shell.Pb3.Proto.Types.No number, JsonObject body)
    {
        (body["k"], body["x"], body["y"]) = (Named.Kingdom, Named.X, Named.Y);
        Send(number, body);
    }

    private Alliance Commanded(long alliance) =>
        Player.Alliance is { } own && own.Id == alliance && Player.Rank >= Rank.R4
            ? own
            : throw new RefusalException("msg_leaderNofficer_only");

    private Site Led() =>
        Site.Members is [var publisher, ..] && publisher.Owner == Player.Id
            ? Site
            : throw new RefusalException("garrison_leader_only");

    private long Effect(int type, string effect) =>
        Tables["item"][Id("itemId")] is { } item && item.Int("type") == type ? item.Long("effect." + effect)
            : throw new RefusalException("msg_use_failed");

    /// <summary>Gives the seconds that the item saves.</summary>
    private long Use(int type, string effect, long secondsLeft, string limit)
    {
        if (secondsLeft < Tables["kelda_rule"].Long(limit))
            throw new RefusalException("msg_ban_acc");
        var seconds = Effect(type, effect);
        Player.UseOrBuy(Id("itemId"), 1);
        return seconds;
    }

    private void Change(double hp)
    {
        Site.Hp += hp;
        Site.Update();
    }
}
