using System.Text.Json.Nodes;
using Shell.Pb3;

namespace Movra.Server;

/// <summary>
/// Seeded lords at war: a daily raid on a player, one blow in return, and losses made good within a day.
/// </summary>
internal sealed class Raids : Feature
{
    // After the warehouse has been built.
    public override int Order => 10;

    public override void Stage(Player player, JsonObject recipe)
    {
        if (!player.IsSeeded)
            return;
        Garrison.Raise(player, recipe.Real("strength"));
        FillStores(player);
    }

    public override void CatchUp(Player player)
    {
        if (player.Own.Tree("whole") is not { } whole || whole.Number("time") > player.Now)
            return;
        player.Own.Remove("whole");
        // Armies that are out stay out: one in an ally's castle may never come home. What he has gained since stays, too.
        foreach (var (id, count) in whole["soldiers"].Amounts())
        {
            new Hospital(player).Heal(id, player.Soldiers.Number(id + ".hurt"));
            player.ChangeSoldiers(id, Math.Max(0, count - player.Soldiers.Number(id + ".sum")));
        }
        var wall = new Wall(player);
        wall.Repair(int.MaxValue);
        wall.MendTraps(
            wall.View["traps_list"].Members().Select(trap => (trap.Key, trap.Value.Number("hurt"))).ToTree());
        if (player.Lord == LordState.Died)
            new Prisoner(player).Free();
        FillStores(player);
    }

    /// <summary>When a seeded lord has replaced his losses; 0 without any.</summary>
    public static long WholeAgain(Player lord) => lord.Own.Number("whole.time");

    public static void BeforeLosses(Player lord)
    {
        // Further losses don't put it off, or who fights every day would wither.
        if (lord.IsSeeded && !lord.Own.ContainsKey("whole"))
            lord.Own["whole"] = new JsonObject
            {
                ["soldiers"] = lord.Soldiers.Select(kind => (kind.Key, kind.Value.Number("sum"))).ToTree(),
                ["time"] = lord.Now + Calendar.Day,
            };
    }

    /// <summary>A seeded lord who was attacked strikes back, once until he is whole again.</summary>
    public static void Provoke(Player victim, Player attacker)
    {
        if (!victim.IsSeeded || attacker.IsSeeded || victim.Own.At("whole.avenged") != null)
            return;
        victim.Own.Set("whole.avenged", true);
        Habits.Soon(victim.Turn, nameof(StrikeBack), $"{victim.Id} {attacker.Id}");
    }

    public static void FollowScout(Player raider, Player victim) => Attack(
        raider, victim,
        (long)(raider.Tables["field_battle"].Real("raid_might") * FieldBattle.MightOf([Force.AtHome(victim)], [])));

    [Habit]
    private static bool ScoutForRaid(Player player)
    {
        var (turn, castle, (k, x, y)) = (player.Turn, player.FinishedLevel(Player.Castle), player.Place);
        if (castle < player.Tables["field_battle"].Int("raid_castle") || new Protection(player).IsOn
            || player.Own.Text("raided") == player.Today)
            return false;
        var near = turn.Lords.Where(
            """
            id >= @0 AND kingdom = @1 AND castle >= @2 AND (alliance = 0 OR alliance <> @3)
            ORDER BY 2 * ABS(x - @4) + ABS(y - @5) LIMIT 1
            """,
            Lords.FirstSeeded, k, castle / 2, player.AllianceId, x, y);
        if (near is not [var spy]
            || turn.Marches.Obstacle(turn.PlayerOf(spy.Id), MarchType.Scout, turn.Cells.At(player.Place)) != null)
            return false;
        player.Own["raided"] = player.Today;
        turn.Marches.Send(turn.PlayerOf(spy.Id), MarchType.Scout, player.Place, Army.None);
        return true;
    }

    [Due]
    private static void StrikeBack(Turn turn, string lords) =>
        Attack(turn.PlayerOf(Player.IdOf(lords.Split(' ')[0])), turn.PlayerOf(Player.IdOf(lords.Split(' ')[1])),
            long.MaxValue);

    /// <summary>With as many of his soldiers as make up a might, if he has them.</summary>
    private static void Attack(Player raider, Player victim, long might)
    {
        var turn = raider.Turn;
        var all = Army.Spare(raider, raider.ArmyLimit);
        var share = Math.Min(
            1, might / Math.Max(1.0, FieldBattle.MightOf([new Force("", all, raider)], [Force.AtHome(victim)])));
        var army = new Army(
            [.. all.Soldiers.Select(kind => (kind.Id, Amount: (long)(kind.Amount * share)))
                .Where(kind => kind.Amount > 0)], []);
        var castle = turn.Cells.At(victim.Place);
        if (army.Size > 0 && victim.Place.Kingdom == raider.Place.Kingdom && Assault.Obstacle(raider, castle) == null
            && turn.Marches.Obstacle(raider, MarchType.Attack, castle) == null)
            turn.Marches.Send(raider, MarchType.Attack, victim.Place, army);
    }

    private static void FillStores(Player lord)
    {
        foreach (var (id, amount) in lord.Tables["field_battle"]["seeded_stores"].Amounts())
            lord.Data.Set("user_info.score." + id, lord.Sheltered(id) + amount * lord.FinishedLevel(Player.Castle));
    }
}
