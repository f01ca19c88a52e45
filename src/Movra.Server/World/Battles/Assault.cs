using Shell.Pb3;

namespace Movra.Server;

/// <summary>
/// Attacks castles and lairs with one army or a whole rally. The first army in each list is the leader's. Callers must
/// send the armies home afterwards.
/// </summary>
internal static class Assault
{
    private static readonly string[] s_plunderableResources = ["R", "W", "S", "I", "G"];

    /// <summary>Returns the error code if a lord may not attack the owner of a cell, else null.</summary>
    public static string? RefusalFor(Player lord, Cell target) =>
        lord.IsAllyOf(target.OwnerId) ? "msg_target_friend"
        : target.Kind == CellKind.Castle && new Protection(lord.Tx.GetPlayer(target.OwnerId)).IsOn
            ? "msg_target_protected"
        : target.Kind == CellKind.Castle && AncientRealm.IsProtected(lord.Tx, target) ? "attack_forbid_ancient"
        : null;

    /// <summary>Returns all forces that would defend a cell.</summary>
    public static List<Force> Defenders(Transaction tx, Cell cell)
    {
        // Leaves out armies that wait in the castle for their rally to start, because they don't defend it.
        var armies = tx.Marches.StayingAt(cell.Place)
            .Where(march => march.Type is not (MarchType.Rally or MarchType.JoinRally))
            .Select(Force.Of);
        return cell.Kind switch
        {
            CellKind.Castle => [Force.AtHome(tx.GetPlayer(cell.OwnerId)), .. armies],
            CellKind.Lair =>
                [Force.Wild(CellViews.IdOf(cell), tx.Tables["kelda_lair"][CellViews.IdOf(cell)].Long("power"))],
            CellKind.Wonder when !armies.Any() => Wonder.Of(tx, cell).Guards,
            _ => [.. armies],
        };
    }

    /// <summary>Returns how much of each resource the warehouse doesn't protect from plunder.</summary>
    public static List<(string Id, long Amount)> UnprotectedResources(Player lord) =>
        [.. s_plunderableResources.Select(id => (id, Math.Max(0, lord.GetOwnedAmount(id) - lord.ProtectedAmount(id))))];

    /// <summary>
    /// Attacks a castle. If the attackers win, the castle burns and is plundered. The leader takes its lord's
    /// unprotected relics and, if he has a prison, captures the lord.
    /// </summary>
    public static FieldBattle AttackCastle(List<March> armies, Cell castle)
    {
        var tx = armies[0].Tx;
        var leader = armies[0].Lord;
        var victim = armies[0].Tx.GetPlayer(castle.OwnerId);
        var battle = FieldBattle.Fight(tx, castle.Place, armies.ConvertAll(Force.Of), Defenders(tx, castle));
        if (battle.IsWon)
        {
            armies.ForEach(march => Plunder(march, victim));
            Hallows.Capture(leader, victim);
            var wall = new Wall(victim);
            wall.SetOnFire();
            wall.NotifyFire();
            victim.Alliance?.CallForAid(LordSummary.Of(victim));
            if (victim.LordState == LordState.Normal && leader.HighestLevel(Prison.BuildingType) > 0)
            {
                new Prison(leader).Imprison(victim);
                Reports.Send(tx, victim.Id, "report_captured", leader.Place, leader.Name);
                Reports.Send(tx, leader.Id, "report_prisoner", victim.Place, victim.Name);
            }
        }
        Reports.Notify(battle);
        Raids.ScheduleStrikeBack(victim, leader);
        return battle;
    }

    /// <summary>Attacks a lair. If the attackers win, each army carries home the full reward.</summary>
    public static FieldBattle AttackLair(List<March> armies, Cell lair)
    {
        var tx = armies[0].Tx;
        var reward = armies[0].Tx.Tables["kelda_lair"][CellViews.IdOf(lair)].Tree("de_id");
        var battle = FieldBattle.Fight(tx, lair.Place, armies.ConvertAll(Force.Of), Defenders(tx, lair));
        foreach (var lord in armies.Select(march => march.Lord).Distinct())
        {
            lord.CountDeed(Deed.LairAttack, 1, lair.Data.Text("lv"));
            if (battle.IsWon)
                lord.CountDeed(Deed.LairDefeated, 1, lair.Data.Text("lv"));
        }
        if (battle.IsWon)
        {
            tx.Cells.ClearForAnHour(lair.Place);
            armies.ForEach(march => march.AddCargo(reward.Amounts()));
        }
        Reports.Notify(battle, battle.IsWon ? "report_lair_won" : "report_lair_lost");
        return battle;
    }

    /// <summary>Takes the same percentage of each unprotected resource, up to the army's capacity.</summary>
    private static void Plunder(March march, Player victim)
    {
        var unprotected = UnprotectedResources(victim);
        var weight = Math.Max(1, unprotected.Sum(good => good.Amount * GatherMarch.WeightOf(victim.Tables, good.Id)));
        var taken = Math.Min(weight, march.Army.Capacity(march.Lord));
        foreach (var (id, amount) in unprotected.Select(good =>
            (good.Id, Amount: (long)((Int128)good.Amount * taken / weight)))
            .Where(good => good.Amount > 0))
        {
            victim.TakeUncounted(id, amount);
            march.AddCargo([(id, amount)]);
            march.Lord.CountDeed(Deed.Plunder, amount, id);
        }
    }
}
