using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

internal sealed class WondersFeature : Feature
{
    // Runs before TerritoryFeature, which needs the holders, and MapFeature, which pushes the cells changed here.
    public override int Order => 810;

    /// <summary>
    /// Gives every second wonder to the nearest NPC alliance, but the great one to the alliance of the strongest
    /// leader, who becomes king. The strongest alliance of all gets none, so that players who begin in it can still win
    /// every wonder.
    /// </summary>
    public override void InitializeWorld(Transaction tx)
    {
        foreach (var kingdom in tx.Tables["kingdoms"].Where(row => row.Value.Int("ancient") == 0)
            .Select(row => int.Parse(row.Key)))
        {
            var leaders = Rankings.Page(tx, RankingQuery.OfAlliances("power", kingdom), 0, int.MaxValue).Skip(1)
                .Select(standing => tx.Lords.Find(Alliance.Find(tx, standing.ParticipantId)!.LeaderId)!)
                .Where(lord => lord.IsNpc).ToList();
            foreach (var wonder in Wonder.AllOf(tx, kingdom).Where(wonder => int.Parse(wonder.Id) % 2 == 0))
            {
                var isGreat = wonder.Type == WonderType.Great;
                if (leaders.MinBy(lord =>
                    isGreat ? -lord.Power : CellViews.Distance(lord.Place, wonder.Place)) is not { } leader)
                    break;
                wonder.AssignTo(Alliance.Find(tx, leader.AllianceId)!);
                if (!isGreat)
                    continue;
                leader.Looks["titleId"] = Throne.KingsTitle;
                tx.Lords.Write(leader);
                Throne.BeginReign(tx, leader);
            }
        }
    }

    public override void InitializePlayer(Player player, JsonObject startingState)
    {
        var tx = player.Tx;
        var king = Throne.KingOf(player.Tx, player.Place.Kingdom);
        if (king == player.Id)
            player.Data.Set("lord.titleId", Throne.KingsTitle);
        if (startingState.Int("king") == 0 || king < Lords.FirstNpcId || !player.HasAlliance)
            return;
        Wonder.Find(tx, player.Place.Kingdom, Wonder.GreatWonderId)!.TransferTo(player.AllianceId, player.Id);
        Throne.Crown(player);
    }

    /// <summary>
    /// Recalculates the player's buffs when a contest begins or ends, because most wonders give none while they are
    /// open.
    /// </summary>
    public override void CatchUp(Player player)
    {
        var openPeriods = string.Join(
            ' ', player.Tables["wonders"].Select(row => player.Tx.Calendar.Running(row.Value.Text("calendar"))?.Id));
        if (!player.HasAlliance || player.ServerData.Text("wonders_open") == openPeriods)
            return;
        player.ServerData["wonders_open"] = openPeriods;
        if (Wonder.HeldBy(player.Tx, player.AllianceId).Count > 0)
            player.Recalculate();
    }

    public override IEnumerable<long> EndTimes(Player player) =>
        Wonder.HeldBy(player.Tx, player.AllianceId).Count == 0 ? [] :
            from row in player.Tables["wonders"]
            let name = row.Value.Text("calendar")
            from time in (long[])[player.Tx.Calendar.Running(name)?.End ?? 0,
                player.Tx.Calendar.Next(name)?.Start ?? 0]
            select time;

    /// <summary>
    /// Returns the buffs of the alliance's wonders. In the ancient realm, a buff counts only once for each type of
    /// wonder, except temples.
    /// </summary>
    public override IEnumerable<JsonObject?> Buffs(Player player) =>
        Wonder.ActiveFor(player).SelectMany(static wonder => wonder.Buffs, static (wonder, buff) => (wonder, buff))
            .DistinctBy(static entry => entry.wonder is { IsAncient: true, Type: not WonderType.Temple }
                ? (object)(entry.wonder.Type, entry.buff.First().Key)
                : entry.buff)
            .Select(static entry => entry.buff);

    public override void Describe(Alliance alliance, Player? member, JsonObject record) =>
        record["wonder"] = new JsonArray([.. Wonder.HeldBy(alliance.Tx, alliance.Id)
            .Where(wonder => Territory.IsAccessible(alliance.Tx, wonder.Place.Kingdom))
            .Select(static wonder => wonder.GetAllianceEntry())]);

    /// <summary>
    /// Sends a leaving lord's armies home from the alliance's wonders. Wonders that pass to another alliance in a
    /// merger keep their garrisons.
    /// </summary>
    public override void OnLeaving(Player player, Alliance alliance)
    {
        player.Tx.Marches.Of(player.Id).FindAll(march =>
            march.Handler is GuardWonderMarch && player.Tx.Cells.At(march.Target).AllianceId == alliance.Id)
            .ForEach(player.Tx.Marches.SendHome);
        Wonder.HeldBy(player.Tx, alliance.Id).FindAll(wonder => wonder.LeaderId == player.Id)
            .ForEach(wonder => wonder.SetLeader(alliance.LeaderId));
    }

    public override void OnMerging(Alliance alliance, Alliance heir) =>
        Wonder.HeldBy(alliance.Tx, alliance.Id).ForEach(wonder => wonder.PassTo(heir.Id));

    public override void OnDissolved(Alliance alliance) =>
        Wonder.HeldBy(alliance.Tx, alliance.Id).ForEach(wonder => wonder.TransferTo(0, 0));

    public override void BeforeCommit(Transaction tx)
    {
        foreach (var armies in tx.Tracked<March>().Where(march => march.HasChanged && march.Handler is GuardWonderMarch)
            .GroupBy(march => march.Target).ToList())
        {
            var wonder = Wonder.Of(tx, tx.Cells.At(armies.Key));
            wonder.UpdateLeader();
            // Also tells alliances whose armies a rival has driven out.
            foreach (var alliance in armies.Select(march => march.Lord.AllianceId).Append(wonder.HolderId).Distinct())
                tx.Pushes.ToAlliance(alliance, AckWonderDataSync, new JsonObject
                {
                    ["k"] = armies.Key.Kingdom, ["wonderId"] = wonder.Id, ["gid"] = $"{wonder.HolderId}",
                    ["state"] = wonder.IsOpen ? 1 : 0,
                });
        }
    }
}
