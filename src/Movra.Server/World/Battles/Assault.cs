using Shell.Pb3;

namespace Movra.Server;

/// <summary>
/// What one army or a rally of them does to a castle or a lair. The first army leads; none is sent home here.
/// </summary>
internal static class Assault
{
    private static readonly string[] s_plundered = ["R", "W", "S", "I", "G"];

    /// <summary>The refusal of a lord who would turn against the holder of a cell; null when he may.</summary>
    public static string? Obstacle(Player lord, Cell target) =>
        lord.IsFriendOf(target.Owner) ? "msg_target_friend"
        : target.Kind == CellKind.Castle && new Protection(lord.Turn.PlayerOf(target.Owner)).IsOn
            ? "msg_target_protected"
        : target.Kind == CellKind.Castle && AncientRealm.Shelters(lord.Turn, target) ? "attack_forbid_ancient"
        : null;

    /// <summary>All that would fight for a cell.</summary>
    public static List<Force> Defenders(Turn turn, Cell cell)
    {
        // Those who gather for a rally wait outside.
        var armies = turn.Marches.StayingAt(cell.Place)
            .Where(march => march.Type is not (MarchType.Rally or MarchType.JoinRally))
            .Select(Force.Of);
        return cell.Kind switch
        {
            CellKind.Castle => [Force.AtHome(turn.PlayerOf(cell.Owner)), .. armies],
            CellKind.Lair =>
                [Force.Wild(CellViews.IdOf(cell), turn.Tables["kelda_lair"][CellViews.IdOf(cell)].Number("power"))],
            CellKind.Wonder when !armies.Any() => Wonder.Of(turn, cell).Guards,
            _ => [.. armies],
        };
    }

    /// <summary>What the warehouse doesn't shelter.</summary>
    public static List<(string Id, long Amount)> Exposed(Player lord) =>
        [.. s_plundered.Select(id => (id, Math.Max(0, lord.Owned(id) - lord.Sheltered(id))))];

    /// <summary>A beaten city burns, is plundered, and loses its lord to an attacker with a prison.</summary>
    public static FieldBattle OnCastle(List<March> armies, Cell castle)
    {
        var turn = armies[0].Turn;
        var leader = armies[0].Lord;
        var victim = armies[0].Turn.PlayerOf(castle.Owner);
        var battle = FieldBattle.Fight(turn, castle.Place, armies.ConvertAll(Force.Of), Defenders(turn, castle));
        if (battle.IsWon)
        {
            armies.ForEach(march => Plunder(march, victim));
            Hallows.Capture(leader, victim);
            var wall = new Wall(victim);
            wall.SetOnFire();
            wall.TellOfFire();
            victim.Alliance?.CallForAid(LordSummary.Of(victim));
            if (victim.Lord == LordState.Normal && leader.BestLevel(Prison.Type) > 0)
            {
                new Prison(leader).Take(victim);
                Reports.Send(turn, victim.Id, "report_captured", leader.Place, leader.Name);
                Reports.Send(turn, leader.Id, "report_prisoner", victim.Place, victim.Name);
            }
        }
        Reports.Tell(battle);
        Raids.Provoke(victim, leader);
        return battle;
    }

    /// <summary>Each army of those who take a lair carries its reward home.</summary>
    public static FieldBattle OnLair(List<March> armies, Cell lair)
    {
        var turn = armies[0].Turn;
        var reward = armies[0].Turn.Tables["kelda_lair"][CellViews.IdOf(lair)].Tree("de_id");
        var battle = FieldBattle.Fight(turn, lair.Place, armies.ConvertAll(Force.Of), Defenders(turn, lair));
        foreach (var lord in armies.Select(march => march.Lord).Distinct())
        {
            lord.Did(Deed.LairAttack, 1, lair.Data.Text("lv"));
            if (battle.IsWon)
                lord.Did(Deed.Lair, 1, lair.Data.Text("lv"));
        }
        if (battle.IsWon)
        {
            turn.Cells.UseUp(lair.Place);
            armies.ForEach(march => march.Carry(reward.Amounts()));
        }
        Reports.Tell(battle, battle.IsWon ? "report_lair_won" : "report_lair_lost");
        return battle;
    }

    /// <summary>The same share of each resource, up to the army's load.</summary>
    private static void Plunder(March march, Player victim)
    {
        var exposed = Exposed(victim);
        var weight = Math.Max(1, exposed.Sum(good => good.Amount * GatherMarch.WeightOf(victim.Tables, good.Id)));
        var taken = Math.Min(weight, march.Army.Capacity(march.Lord));
        foreach (var (id, amount) in exposed.Select(good =>
            (good.Id, Amount: (long)((Int128)good.Amount * taken / weight)))
            .Where(good => good.Amount > 0))
        {
            victim.Forfeit(id, amount);
            march.Carry([(id, amount)]);
            march.Lord.Did(Deed.Plunder, amount, id);
        }
    }
}
