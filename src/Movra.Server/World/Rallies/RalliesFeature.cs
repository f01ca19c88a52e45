using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>
/// Calls off rallies and sends home armies in allies' castles when their target or host is gone or a lord leaves his
/// alliance. Also pushes changes to the alliances and hosts.
/// </summary>
internal sealed class RalliesFeature : Feature
{
    // Runs after TerritoryFeature has updated who holds the buildings, and before MarchesFeature, which pushes the
    // armies that are sent home here.
    public override int Order => 830;

    public override void OnLeaving(Player player, Alliance alliance)
    {
        var marches = player.Tx.Marches;
        Rally.All(player.Tx).FindAll(rally => rally.Leader.OwnerId == player.Id)
            .ForEach(rally => rally.CallOff("report_rally_off"));
        marches.Where("owner = @0 OR victim = @0", player.Id)
            .FindAll(march =>
                march.Handler is GuestMarch or JoinRallyMarch && march.Phase is MarchPhase.Out or MarchPhase.Staying)
            .ForEach(march => marches.Dismiss(march, player));
    }

    public override void OnConnected(Player player)
    {
        if (new Embassy(player).View() is { Count: > 0 } guests)
            player.Tx.Pushes.ToPlayer(player.Id, AckEmbassyHelp, guests);
    }

    public override void BeforeCommit(Transaction tx)
    {
        if (tx.Cells.Changed.Count > 0)
            HandleMapChanges(tx);
        var changed = tx.Tracked<March>().FindAll(march => march.HasChanged);
        changed.FindAll(march => march.RallyId != "" && march.Phase is MarchPhase.Back or MarchPhase.Ended)
            .ForEach(RemoveFromRally);
        foreach (var host in changed.Where(march => march.Handler is GuestMarch).Select(march => march.TargetLordId)
            .Distinct())
            if (tx.Services.Sockets.Recipients.Contains(host))
                PushGuests(tx.GetPlayer(host));
        if (changed.Count == 0)
            return;
        var allianceIds = Rally.All(tx)
            .Where(rally => changed.Exists(march => march.RallyId == rally.Id || march.Target == rally.Target))
            .SelectMany(rally => (long[])[rally.AllianceId, rally.EnemyAllianceId]);
        foreach (var alliance in allianceIds.Distinct())
            tx.Pushes.ToAlliance(alliance, AckMassGroupwarView, Rally.ListOf(tx, alliance));
    }

    private static void PushGuests(Player host) =>
        host.Tx.Pushes.ToPlayer(host.Id, AckEmbassyHelp, new Embassy(host).View());

    private static void HandleMapChanges(Transaction tx)
    {
        var places = tx.Cells.Changed;
        foreach (var rally in Rally.All(tx).Where(rally => places.Contains(rally.Target)))
        {
            if (rally.IsTargetUnchanged)
                rally.UpdateEnemy();
            else
                rally.CallOff("report_gone");
        }
        tx.Marches.Where("victim <> 0 AND leg = @0", (int)MarchPhase.Staying)
            .FindAll(march =>
                march.Handler is GuestMarch && places.Contains(march.Target)
                && tx.Cells.At(march.Target).OwnerId != march.TargetLordId)
            .ForEach(tx.Marches.SendHome);
    }

    /// <summary>
    /// Called when an army of a rally has turned home: takes it out of the rally, or ends the rally if the army is the
    /// leader's.
    /// </summary>
    private static void RemoveFromRally(March march)
    {
        if (march.Type == MarchType.Rally)
            new Rally(march).CallOff("report_rally_off");
        else
            Rally.Find(march.Tx, march.RallyId)?.PushToBothSides(AckMassRepatriate,
                new JsonObject { ["uid"] = march.Lord.Uidk });
        march.RallyId = "";
        march.Save();
    }
}
