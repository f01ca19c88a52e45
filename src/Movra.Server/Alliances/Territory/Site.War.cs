namespace Movra.Server;

// War: a building burns while an alliance other than its builders' holds it. After the enemies have left, it burns on
// for a while, unless its own alliance sends an army.
internal sealed partial class Site
{
    /// <summary>Returns the refusal code when a lord may not attack the building, else null.</summary>
    public string? RefusalFor(Player attacker) =>
        Kind == CellKind.Resource || State == SiteState.Demolished ? "msg_target_disappeared"
        : !attacker.HasAlliance ? "msg_site_needs_alliance"
        : attacker.AllianceId == HolderId ? "msg_target_friend"
        : null;

    /// <summary>
    /// Attacks the building, and returns whether the armies have taken it. If so, they stay in it; otherwise the caller
    /// has to make sure that they go home.
    /// </summary>
    public bool Attack(List<March> armies)
    {
        if (Garrison is { Count: > 0 } garrison)
        {
            var battle = FieldBattle.Fight(Tx, Place, armies.ConvertAll(Force.Of), garrison.ConvertAll(Force.Of));
            Reports.Notify(battle);
            if (!battle.IsWon)
                return false;
        }
        // Tells the owners of approaching reinforcements that the building has been taken. The builders' alliance gets
        // a mail about the fire instead.
        if (HolderId != BuilderId)
            Reports.NotifyTaken(Incoming);
        Dismiss();
        foreach (var (index, march) in armies.Index())
            Tx.Marches.PlaceOn(
                march, MarchHandler.Named(index == 0 ? nameof(BuildMarch) : nameof(JoinBuildingMarch)), _cell);
        if (armies[0].Lord.AllianceId != BuilderId)
        {
            armies.ForEach(march =>
                Reports.Send(Tx, march.OwnerId, "report_site_taken", Place, "@" + Row.Text("id_key")));
            ReportToBuilders("report_site_burning");
        }
        Update();
        SiteNpcs.CallAllies(this);
        return true;
    }

    /// <summary>
    /// Seconds until the fire goes out after the attackers have left. 0 if they are still there, if nothing burns or if
    /// the building burns down first.
    /// </summary>
    private long SmoulderSeconds =>
        Data.Long("fire_end") - Tx.Now is > 0 and var left && left * BurnSpeed < Hp ? left : 0;

    /// <summary>Updates who holds the building and when its fire goes out. Returns whether it burns.</summary>
    private bool UpdateFire()
    {
        var garrison = Garrison;
        if (garrison.Count > 0)
            Data["fire_end"] = 0;
        else if (HolderId != BuilderId)
            Data["fire_end"] = Tx.Now + Rules.Long("smoulder_time");
        Data["holder"] = garrison is [var first, ..] ? AllianceOf(first) : BuilderId;
        if (HolderId != BuilderId)
            Data["arsonist"] = HolderId;
        return HolderId != BuilderId || Data.Long("fire_end") > Tx.Now;
    }

    private void BurnDown()
    {
        if (Alliance.Find(Tx, Data.Long("arsonist")) is { } arsonist)
            arsonist.Data.Set(Territory.RazedGoal, arsonist.Data.Long(Territory.RazedGoal) + 1);
        ReportToBuilders("report_site_lost");
        Raze();
    }

    private void ReportToBuilders(string key)
    {
        foreach (var member in Alliance.Find(Tx, BuilderId)?.Members.Where(member => !member.IsNpc) ?? [])
            Reports.Send(Tx, member.Id, key, Place, "@" + Row.Text("id_key"));
    }
}
