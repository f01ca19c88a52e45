using System.Text.Json.Nodes;
using Shell.Pb3;

namespace Movra.Server;

/// <summary>
/// The wars of NPC lords: they raid each player at most once a day, strike back once when attacked, replace their
/// losses after a day, and return to life a day after an execution.
/// </summary>
internal sealed class Raids : Feature
{
    // Runs after the feature that builds the warehouse, because FillWarehouse reads its capacity.
    public override int Order => 10;

    public override void InitializePlayer(Player player, JsonObject startingState)
    {
        if (!player.IsNpc)
            return;
        NpcGarrison.Fill(player, startingState.Double("strength"));
        // Calculates the buffs first, because the warehouse protects more with the research Cellars.
        player.Recalculate();
        FillWarehouse(player);
    }

    public override void CatchUp(Player player)
    {
        // Refills the warehouses of NPCs in older worlds. They were filled without regard to buffs.
        if (player.IsNpc && player.GetOwnedAmount("R") < player.ProtectedAmount("R"))
            FillWarehouse(player);
        if (player.IsNpc && player.LordState == LordState.Died
            && new Prisoner(player).Record.Long("eTime") <= player.Now)
            new Prisoner(player).ReturnToNormal();
        if (player.ServerData.Tree("whole") is not { } fullStrength || fullStrength.Long("time") > player.Now)
            return;
        player.ServerData.Remove("whole");
        // Replaces the losses even while armies are away, because armies in an ally's castle may never come home.
        // Soldiers gained since the losses are kept.
        foreach (var (id, count) in fullStrength["soldiers"].Amounts())
        {
            new Hospital(player).Heal(id, player.Soldiers.Long(id + ".hurt"));
            player.ChangeSoldiers(id, Math.Max(0, count - player.Soldiers.Long(id + ".sum")));
        }
        var wall = new Wall(player);
        wall.Repair(int.MaxValue);
        wall.RepairTraps(
            wall.View["traps_list"].Members().Select(trap => (trap.Key, trap.Value.Long("hurt"))).ToTree());
        FillWarehouse(player);
    }

    /// <summary>Returns when an NPC lord's losses will be replaced; 0 without losses.</summary>
    public static long RecoveryTime(Player lord) => lord.ServerData.Long("whole.time");

    public static void RecordFullStrength(Player lord)
    {
        // Sets the recovery time only at the first loss. Otherwise a lord who fights every day would never recover.
        if (lord.IsNpc && !lord.ServerData.ContainsKey("whole"))
            lord.ServerData["whole"] = new JsonObject
            {
                ["soldiers"] = lord.Soldiers.Select(kind => (kind.Key, kind.Value.Long("sum"))).ToTree(),
                ["time"] = lord.Now + Calendar.SecondsPerDay,
            };
    }

    /// <summary>
    /// Makes an NPC lord strike back at a player who attacked him, at most once until his losses have been replaced.
    /// </summary>
    public static void ScheduleStrikeBack(Player victim, Player attacker)
    {
        if (!victim.IsNpc || attacker.IsNpc || victim.ServerData.At("whole.avenged") != null)
            return;
        victim.ServerData.Set("whole.avenged", true);
        NpcActivities.ScheduleReaction(victim.Tx, nameof(StrikeBack), $"{victim.Id} {attacker.Id}");
    }

    public static void RaidAfterScouting(Player raider, Player victim) => Attack(
        raider, victim,
        (long)(raider.Tables["field_battle"].Double("raid_might") * FieldBattle.MightOf([Force.AtHome(victim)], [])));

    [NpcActivity]
    private static bool ScoutForRaid(Player player)
    {
        var (tx, castleLevel, (k, x, y)) = (player.Tx, player.FinishedLevel(Player.CastleSlot), player.Place);
        if (castleLevel < player.Tables["field_battle"].Int("raid_castle")
            || player.ServerData.Text("raided") == player.Today)
            return false;
        var nearest = tx.Lords.Where(
            """
            id >= @0 AND kingdom = @1 AND castle >= @2 AND (alliance = 0 OR alliance <> @3)
            ORDER BY 2 * ABS(x - @4) + ABS(y - @5) LIMIT 1
            """,
            Lords.FirstNpcId, k, castleLevel / 2, player.AllianceId, x, y);
        if (nearest is not [var spy] || Assault.RefusalFor(tx.GetPlayer(spy.Id), tx.Cells.At(player.Place)) != null
            || tx.Marches.RefusalFor(tx.GetPlayer(spy.Id), MarchType.Scout, tx.Cells.At(player.Place)) != null)
            return false;
        player.ServerData["raided"] = player.Today;
        tx.Marches.Send(tx.GetPlayer(spy.Id), MarchType.Scout, player.Place, Army.None);
        return true;
    }

    [Scheduled]
    private static void StrikeBack(Transaction tx, string lordIds) =>
        Attack(tx.GetPlayer(Player.IdOf(lordIds.Split(' ')[0])), tx.GetPlayer(Player.IdOf(lordIds.Split(' ')[1])),
            long.MaxValue);

    /// <summary>
    /// Attacks a castle with soldiers of the given total might, or with all available soldiers if their might is lower.
    /// </summary>
    private static void Attack(Player raider, Player victim, long maxMight)
    {
        var tx = raider.Tx;
        var available = Army.FromSpareSoldiers(raider, raider.ArmyLimit);
        var share = Math.Min(
            1, maxMight / Math.Max(1.0,
                FieldBattle.MightOf([new Force("", available, raider)], [Force.AtHome(victim)])));
        var army = new Army(
            [.. available.Soldiers.Select(kind => (kind.Id, Amount: (long)(kind.Amount * share)))
                .Where(kind => kind.Amount > 0)], []);
        var castle = tx.Cells.At(victim.Place);
        if (army.Size > 0 && victim.Place.Kingdom == raider.Place.Kingdom && Assault.RefusalFor(raider, castle) == null
            && tx.Marches.RefusalFor(raider, MarchType.Attack, castle) == null)
            tx.Marches.Send(raider, MarchType.Attack, victim.Place, army);
    }

    private static void FillWarehouse(Player lord)
    {
        foreach (var (id, amount) in lord.Tables["field_battle"]["seeded_stores"].Amounts())
            lord.Data.Set("user_info.score." + id,
                lord.ProtectedAmount(id) + amount * lord.FinishedLevel(Player.CastleSlot));
    }
}
