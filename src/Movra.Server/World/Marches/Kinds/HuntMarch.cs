using System.Globalization;
using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>
/// A march that strikes a monster several times; each strike costs energy. Killing a monster of the highest level that
/// the lord may hunt unlocks the next level.
/// </summary>
internal sealed class HuntMarch : MarchHandler
{
    private const int MaxStrikes = 10;

    public override MarchType Type => MarchType.Hunt;

    public override MarchPace GetPace(Cell target) => MarchPace.Hunt;

    public static JsonNode? RowOf(GameTables tables, Cell monster) =>
        tables["ancient_monster"].Concat(tables["kelda_monster"])
            .Select(row => row.Value)
            .FirstOrDefault(row =>
                row.Int("type") == monster.Data.Int("type") && row.Int("monster_lv") == monster.Data.Int("lv"));

    public override bool CanTarget(Cell target) => target.Kind == CellKind.Monster;

    public override long MaxSoldiers(Player lord, Army army) =>
        army.Heroes.Count * lord.Tables["kelda_rule"].Long("heros_soldiers");

    public override void Prepare(March march, Cell target, JsonObject request)
    {
        var lord = march.Lord;
        var strikes = request.Int("atkNum");
        if (strikes is < 1 or > MaxStrikes || target.Data.Int("lv") > HighestLevel(lord))
            throw RefusalException.Impossible();
        if (march.Tx.Marches.Of(lord.Id).Exists(other => other.Type == Type))
            throw new RefusalException("monster_one_march");
        var price = BuffRule.ReduceAndRound(
            (float)RowOf(lord.Tables, target).Double("single_energy") * strikes,
            (float)lord.PermanentBuff("10_consume_energy"));
        if (lord.Data.Long("a_power") < price)
            throw new RefusalException("Maincity_78");
        lord.ChangeEnergy(-price);
        lord.PushEnergy();
        (march.Data["strikes"], march.Data["energy"], march.Army) =
            (strikes, price, march.Army with { HasLord = false });
        lord.ServerData["hunters"] = new JsonArray([.. march.Army.Heroes.Select(hero => (JsonNode)hero)]);
    }

    public override void OnArrived(March march, Cell target)
    {
        var tx = march.Tx;
        var lord = march.Lord;
        var row = RowOf(march.Tx.Tables, target);
        var level = target.Data.Int("lv");
        var battle = FieldBattle.Fight(
            tx, target.Place, [Force.Of(march)], [Force.Wild(row.Text("name_key"), row.Long("power"))]);
        var bonus = march.Army.Buff(lord, "10_damage_monster")
            + (lord.HasHomeAdvantageAt(target.Place) ? lord.PermanentBuff("10_u_monster_damage") : 0);
        var damage = Math.Max(1, (long)(battle.AttackMight * (1 + bonus)));
        var life = (long?)target.Data["life"] ?? row.Long("life");
        var bonusDamage = (long)(damage * lord.PermanentBuff("10_damage_monster_1"));
        var strikes = Math.Min(march.Data.Long("strikes"), Math.Max(1, (life - bonusDamage + damage - 1) / damage));
        var dealt = Math.Min(life, bonusDamage + strikes * damage);
        if (target.Data.ContainsKey(Invasion.BossMark))
            Invasion.RecordHit(lord, target.Place, dealt, dealt == life);
        life -= dealt;
        march.Data["energy"] = march.Data.Long("energy") * (march.Data.Long("strikes") - strikes)
            / march.Data.Long("strikes");
        march.AddCargo(row.At("reward").Amounts().Select(good => (good.Id, good.Amount * strikes)));
        if (life > 0)
        {
            var percent = 100.0 * life / row.Long("life");
            target.Data["life"] = life;
            target.Data.Set("info.hp", (int)Math.Ceiling(percent));
            target.Data.Set("detail.hp", Math.Max(0.01, percent).ToString("0.##", CultureInfo.InvariantCulture));
            tx.Cells.PutForToday(target);
        }
        else
        {
            tx.Cells.ClearForAnHour(target.Place);
            march.AddCargo(row.At("kill_reward").Amounts());
            // Unlocks the next level only if higher monsters exist; otherwise clients would search for them in vain.
            if (tx.Tables["kelda_monster"].Any(monster => monster.Value.Int("monster_lv") > level))
                lord.Data["monster_lock_lv"] = Math.Max(HighestLevel(lord), level + 1);
        }
        lord.AddLordExp(strikes * row.Long("lord_exp"));
        lord.CountDeed(Deed.Hunt, strikes, $"{level}");
        Reports.Notify(battle, life > 0 ? "report_monster_hurt" : "report_monster_killed");

        // Leaves out "npcLevel", because clients would then add the strikes to their counts for growth tasks. The
        // server sends these counts anyway.
        tx.Pushes.ToPlayer(lord.Id, AckNpcDataSync, new JsonObject { ["nextNpcLevel"] = HighestLevel(lord) });
    }

    /// <summary>Refunds the energy of strikes that weren't needed.</summary>
    public override void OnReturned(March march)
    {
        march.Lord.ChangeEnergy(march.Data.Long("energy"));
        march.Lord.PushEnergy();
    }

    private static int HighestLevel(Player lord) => Math.Max(1, lord.Data.Int("monster_lock_lv"));
}
