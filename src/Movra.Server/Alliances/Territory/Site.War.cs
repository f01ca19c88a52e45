namespace Movra.Server;

// A building burns while strangers hold it, and for a while after unless its own people come.
internal sealed partial class Site
{
    /// <summary>The refusal of a lord who would attack it; null when he may.</summary>
    public string? RefusalFor(Player attacker) =>
        Kind == CellKind.Resource || State == SiteState.Demolished ? "msg_target_disappeared"
        : !attacker.HasAlliance ? "msg_site_needs_alliance"
        : attacker.AllianceId == Holder ? "msg_target_friend"
        : null;

    /// <summary>Whether the armies have taken it: then they stay in it. Otherwise none is sent home here.</summary>
    public bool Assault(List<March> armies)
    {
        if (Garrison is { Count: > 0 } garrison)
        {
            var battle = FieldBattle.Fight(Tx, Place, armies.ConvertAll(Force.Of), garrison.ConvertAll(Force.Of));
            Reports.Notify(battle);
            if (!battle.IsWon)
                return false;
        }
        // Its builders hear that it burns.
        if (Holder != Builder)
            Reports.NotifyTaken(Coming);
        Dismiss();
        foreach (var (index, march) in armies.Index())
            Tx.Marches.Settle(
                march, MarchHandler.Named(index == 0 ? nameof(BuildMarch) : nameof(JoinBuildingMarch)), _cell);
        if (armies[0].Lord.AllianceId != Builder)
        {
            armies.ForEach(march =>
                Reports.Send(Tx, march.Owner, "report_site_taken", Place, "@" + Row.Text("id_key")));
            TellBuilders("report_site_burning");
        }
        Update();
        SiteNpcs.Call(this);
        return true;
    }

    /// <summary>Until a fire that its enemies have left goes out; 0 when it burns the building down before.</summary>
    private long SmoulderTime =>
        Data.Long("fire_end") - Tx.Now is > 0 and var left && left * BurnSpeed < Hp ? left : 0;

    /// <summary>Finds out who holds it, and whether it burns.</summary>
    private bool SettleFire()
    {
        var garrison = Garrison;
        if (garrison.Count > 0)
            Data["fire_end"] = 0;
        else if (Holder != Builder)
            Data["fire_end"] = Tx.Now + Rules.Long("smoulder_time");
        Data["holder"] = garrison is [var first, ..] ? AllianceOf(first) : Builder;
        if (Holder != Builder)
            Data["arsonist"] = Holder;
        return Holder != Builder || Data.Long("fire_end") > Tx.Now;
    }

    private void BurnDown()
    {
        if (Alliance.Find(Tx, Data.Long("arsonist")) is { } arsonist)
            arsonist.Data.Set(Territory.RazedGoal, arsonist.Data.Long(Territory.RazedGoal) + 1);
        TellBuilders("report_site_lost");
        Raze();
    }

    private void TellBuilders(string key)
    {
        foreach (var member in Alliance.Find(Tx, Builder)?.Members.Where(member => !member.IsNpc) ?? [])
            Reports.Send(Tx, member.Id, key, Place, "@" + Row.Text("id_key"));
    }
}
