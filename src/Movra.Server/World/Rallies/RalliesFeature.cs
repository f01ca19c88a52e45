using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>
/// Sends home the rallies and guests that have lost their reason, and tells alliances and hosts of what has changed.
/// </summary>
internal sealed class RalliesFeature : Feature
{
    // Before the marches are told of.
    public override int Order => 800;

    public override void OnLeaving(Player player, Alliance alliance)
    {
        var marches = player.Turn.Marches;
        Rally.All(player.Turn).FindAll(rally => rally.Leader.Owner == player.Id)
            .ForEach(rally => rally.CallOff("report_rally_off"));
        marches.Where("owner = @0 OR victim = @0", player.Id)
            .FindAll(march => march.Kind is GuestMarch or JoinRallyMarch && march.Leg is Leg.Out or Leg.Staying)
            .ForEach(march => marches.Dismiss(march, player));
    }

    public override void OnConnected(Player player)
    {
        if (new Embassy(player).View() is { Count: > 0 } guests)
            player.Turn.Pushes.ToPlayer(player.Id, AckEmbassyHelp, guests);
    }

    public override void EndTurn(Turn turn)
    {
        if (turn.Cells.Changed.Count > 0)
            FollowMap(turn);
        var changed = turn.Held<March>().FindAll(march => march.HasChanged);
        changed.FindAll(march => march.MassId != "" && march.Leg is Leg.Back or Leg.Ended).ForEach(DropOut);
        foreach (var host in changed.Where(march => march.Kind is GuestMarch).Select(march => march.Victim).Distinct())
            if (turn.Services.Sockets.Listeners.Contains(host))
                TellGuests(turn.PlayerOf(host));
        if (changed.Count == 0)
            return;
        var sides = Rally.All(turn)
            .Where(rally => changed.Exists(march => march.MassId == rally.Id || march.Target == rally.Goal))
            .SelectMany(rally => (long[])[rally.AllianceId, rally.Foe]);
        foreach (var alliance in sides.Distinct())
            turn.Pushes.ToAlliance(alliance, AckMassGroupwarView, Rally.ListOf(turn, alliance));
    }

    private static void TellGuests(Player host) =>
        host.Turn.Pushes.ToPlayer(host.Id, AckEmbassyHelp, new Embassy(host).View());

    private static void FollowMap(Turn turn)
    {
        var places = turn.Cells.Changed;
        Rally.All(turn).FindAll(rally => places.Contains(rally.Goal) && !rally.HasTarget)
            .ForEach(rally => rally.CallOff("report_gone"));
        turn.Marches.Where("victim <> 0 AND leg = @0", (int)Leg.Staying)
            .FindAll(march =>
                march.Kind is GuestMarch && places.Contains(march.Target)
                && turn.Cells.At(march.Target).Owner != march.Victim)
            .ForEach(turn.Marches.SendHome);
    }

    /// <summary>An army has turned home, whatever made it; without its leader a rally ends.</summary>
    private static void DropOut(March march)
    {
        if (march.Type == MarchType.Rally)
            new Rally(march).CallOff("report_rally_off");
        else
            Rally.Find(march.Turn, march.MassId)?.Tell(AckMassRepatriate, new JsonObject { ["uid"] = march.Lord.Uidk });
        march.MassId = "";
        march.Save();
    }
}
