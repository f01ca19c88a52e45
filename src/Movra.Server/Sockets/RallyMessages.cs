/*
 * Shows and cancels rallies, and sends armies home from a rally or from the player's embassy.
 * Requests about one rally find it through GetRequestedRally, which refuses an unknown id, and
 * then check what the player may do with it. Both ways of sending armies home select the marches
 * first and pass each to Dismiss.
 */
using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>Rallies and the embassy. <see cref="RalliesFeature"/> pushes the changes.</summary>
internal sealed class RallyMessages : SocketAction
{
    private const int Reinforcements = 1;

    private Embassy Embassy => new(Player);

    public void REQ_MASS_GROUPWAR_VIEW() =>
        Send(AckMassGroupwarView, Rally.ListOf(Tx, Tx.Lords.Find(Connection.PlayerId)!.AllianceId));

    public void REQ_MASS_CANCEL()
    {
        var rally = GetRequestedRally();
        // Members can't cancel a rally; only the owner of its leading march can.
        if (rally.Leader.OwnerId != Player.Id)
            throw RefusalException.Impossible();
        rally.CallOff();
    }

    /// <summary>
    /// Lets a rally's leader send a member home, or a lord withdraw his own army from the rally or from the defence
    /// against it.
    /// </summary>
    public void REQ_MASS_REPATRIATE()
    {
        var rally = GetRequestedRally();
        var lordId = Player.IdOf(GetId("uid"));
        var isMember = rally.AllianceId == Player.AllianceId;
        // A player may always name himself, but only the rally's leader may name another lord.
        if (lordId != Player.Id && rally.Leader.OwnerId != Player.Id)
            throw RefusalException.Impossible();
        // Members are held once the gathering is over, whereas defenders can leave at any stage.
        // Lords outside the rally's alliance are looked up among the defenders.
        if (isMember && !rally.IsGathering)
            throw new RefusalException("rally_function_37");
        (isMember ? rally.MemberArmies : rally.Defenders()).FindAll(march => march.OwnerId == lordId)
            .ForEach(Dismiss);
    }

    public void REQ_MAP_FRIENDS_HELP()
    {
        // An unknown kingdom gives owner 0 without a cell lookup, so the ally check below decides
        // about it too.
        var owner = Tables["kingdoms"].ContainsKey($"{Body.Int("k")}")
            ? Tx.Cells.At(new Place(Body.Int("k"), Body.Int("x"), Body.Int("y"))).OwnerId
            : 0;
        var host = Player.IsAllyOf(owner) ? Tx.GetPlayer(owner) : throw new RefusalException("msg_not_ally");
        var embassy = new Embassy(host);
        Send(AckSyncHelpSoldierNum, new JsonObject { ["now"] = embassy.ReinforcementCount, ["max"] = embassy.Limit });
    }

    public void REQ_EMBASSY_HELP() => Send(AckEmbassyHelp, Embassy.View());

    /// <summary>
    /// Type 1 selects reinforcements, and any other number the garrison. Armies still on their way
    /// are left alone, because only staying ones are dismissed.
    /// </summary>
    public void REQ_EMBASSY_REPATRIATE() => Embassy
        .GuestArmies(Body.Int("type") == Reinforcements ? MarchType.Reinforce : MarchType.Garrison)
        .FindAll(march => march.Phase == MarchPhase.Staying).ForEach(Dismiss);

    private void Dismiss(March march) => Tx.Marches.Dismiss(march, Player);

    private Rally GetRequestedRally() =>
        Rally.Find(Tx, Body.Text("massId")) ?? throw new RefusalException("rally_function_12");
}
