namespace Movra.Server;

// A building burns while strangers hold it, and for a while after unless its own people come.
internal sealed partial class Site
{
    /// <summary>The refusal of a lord who would attack it; null when he may.</summary>
    public string? Obstacle(Player attacker) =>
        Kind == CellKind.Resource || State == SiteState.Demolished ? "msg_target_disappeared"
        : !attacker.HasAlliance ? "msg_site_needs_alliance"
        : attacker.AllianceId == Holder ? "msg_target_friend"
        : null;

    /// <summary>Whether the armies have taken it: then they stay in it. Otherwise none is sent home here.</summary>
    public bool Assault(List<March> armies)
    {
        if (Garrison is { Count: > 0 } garrison)
        {
            var battle = FieldBattle.Fight(Turn, Place, armies.ConvertAll(Force.Of), garrison.ConvertAll(Force.Of));
            Reports.Tell(battle);
            if (!battle.IsWon)
                return false;
        }
        // Its builders hear that it burns.
        if (Holder != Builder)
            Reports.TellTaken(Coming);
        Dismiss();
        foreach (var (index, march) in armies.Index())
            Turn.Marches.Settle(
                march, MarchKind.Named(index == 0 ? nameof(BuildMarch) : nameof(JoinBuildingMarch)), _cell);
        if (armies[0].Lord.AllianceId != Builder)
        {
            armies.ForEach(march =>
                Reports.Send(Turn, march.Owner, "report_site_taken", Place, "@" + Row.Text("id_key")));
            TellBuilders("report_site_burning");
        }
        Update();
        Neighbours.Call(this);
        return true;
    }

    /// <summary>Until a fire that its enemies have left goes out; 0 when it burns the building down before.</summary>
    private long SmoulderTime =>
        Own.Number("fire_end") - Turn.Now is > 0 and var left && left * BurnSpeed < Hp ? left : 0;

    /// <summary>Finds out who holds it, and whether it burns.</summary>
    private bool SettleFire()
    {
        var garrison = Garrison;
        if (garrison.Count > 0)
            Own["fire_end"] = 0;
        else if (Holder != Builder)
            Own["fire_end"] = Turn.Now + Rules.Number("smoulder_time");
        Own["holder"] = garrison is [var first, ..] ? AllianceOf(first) : Builder;
        if (Holder != Builder)
            Own["arsonist"] = Holder;
        return Holder != Builder || Own.Number("fire_end") > Turn.Now;
    }

    private void BurnDown()
    {
        if (Alliance.Find(Turn, Own.Number("arsonist")) is { } arsonist)
            arsonist.Data.Set(Territory.RazedGoal, arsonist.Data.Number(Territory.RazedGoal) + 1);
        TellBuilders("report_site_lost");
        Raze();
    }

    private void TellBuilders(string key)
    {
        foreach (var member in Alliance.Find(Turn, Builder)?.Members.Where(member => !member.IsSeeded) ?? [])
            Reports.Send(Turn, member.Id, key, Place, "@" + Row.Text("id_key"));
    }
}
