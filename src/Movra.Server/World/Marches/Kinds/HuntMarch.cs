using System.Globalization;
using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>
/// Strikes a monster several times, for energy. Killing one of the highest level allowed opens the next.
/// </summary>
internal sealed class HuntMarch : MarchKind
{
    private const int MostStrikes = 10;

    public override MarchType Type => MarchType.Hunt;

    public override MarchPace PaceTo(Cell target) => MarchPace.Hunt;

    public static JsonNode? RowOf(GameTables tables, Cell monster) =>
        tables["ancient_monster"].Concat(tables["kelda_monster"])
            .Select(row => row.Value)
            .FirstOrDefault(row =>
                row.Int("type") == monster.Data.Int("type") && row.Int("monster_lv") == monster.Data.Int("lv"));

    public override bool Takes(Cell target) => target.Kind == CellKind.Monster;

    public override long MostSoldiers(Player lord, Army army) =>
        army.Heroes.Count * lord.Tables["kelda_rule"].Number("heros_soldiers");

    public override void Check(March march, Cell target, JsonObject order)
    {
        var lord = march.Lord;
        var strikes = order.Int("atkNum");
        if (strikes is < 1 or > MostStrikes || target.Data.Int("lv") > HighestLevel(lord))
            throw Refusal.Impossible();
        if (march.Turn.Marches.Of(lord.Id).Exists(other => other.Type == Type))
            throw new Refusal("monster_one_march");
        var price = BuffRule.Rounded(
            (float)RowOf(lord.Tables, target).Real("single_energy") * strikes,
            (float)lord.PermanentBuff("10_consume_energy"));
        if (lord.Data.Number("a_power") < price)
            throw new Refusal("Maincity_78");
        lord.ChangeEnergy(-price);
        lord.PushEnergy();
        (march.Data["strikes"], march.Data["energy"], march.Army) =
            (strikes, price, march.Army with { HasLord = false });
        lord.Own["hunters"] = new JsonArray([.. march.Army.Heroes.Select(hero => (JsonNode)hero)]);
    }

    public override void Arrive(March march, Cell target)
    {
        var turn = march.Turn;
        var lord = march.Lord;
        var row = RowOf(march.Turn.Tables, target);
        var level = target.Data.Int("lv");
        var battle = FieldBattle.Fight(
            turn, target.Place, [Force.Of(march)], [Force.Wild(row.Text("name_key"), row.Number("power"))]);
        var bonus = march.Army.Buff(lord, "10_damage_monster")
            + (lord.IsAtHomeIn(target.Place) ? lord.PermanentBuff("10_u_monster_damage") : 0);
        var damage = Math.Max(1, (long)(battle.AttackMight * (1 + bonus)));
        var life = (long?)target.Data["life"] ?? row.Number("life");
        var head = (long)(damage * lord.PermanentBuff("10_damage_monster_1"));
        var strikes = Math.Min(march.Data.Number("strikes"), Math.Max(1, (life - head + damage - 1) / damage));
        var dealt = Math.Min(life, head + strikes * damage);
        if (target.Data.ContainsKey(Invasion.Mark))
            Invasion.Hit(lord, target.Place, dealt, dealt == life);
        life -= dealt;
        march.Data["energy"] = march.Data.Number("energy") * (march.Data.Number("strikes") - strikes)
            / march.Data.Number("strikes");
        march.Carry(row.At("reward").Amounts().Select(good => (good.Id, good.Amount * strikes)));
        if (life > 0)
        {
            var percent = 100.0 * life / row.Number("life");
            target.Data["life"] = life;
            target.Data.Set("info.hp", (int)Math.Ceiling(percent));
            target.Data.Set("detail.hp", Math.Max(0.01, percent).ToString("0.##", CultureInfo.InvariantCulture));
            turn.Cells.PutForToday(target);
        }
        else
        {
            turn.Cells.UseUp(target.Place);
            march.Carry(row.At("kill_reward").Amounts());
            // Behind the greatest there is nothing to search for.
            if (turn.Tables["kelda_monster"].Any(monster => monster.Value.Int("monster_lv") > level))
                lord.Data["monster_lock_lv"] = Math.Max(HighestLevel(lord), level + 1);
        }
        lord.AddLordExp(strikes * row.Number("lord_exp"));
        lord.Did(Deed.Hunt, strikes, $"{level}");
        Reports.Tell(battle, life > 0 ? "report_monster_hurt" : "report_monster_killed");

        // Without a level: growth tasks are told their counts, and would add the strikes once more.
        turn.Pushes.ToPlayer(lord.Id, AckNpcDataSync, new JsonObject { ["nextNpcLevel"] = HighestLevel(lord) });
    }

    /// <summary>Strikes that weren't dealt give their energy back.</summary>
    public override void Return(March march)
    {
        march.Lord.ChangeEnergy(march.Data.Number("energy"));
        march.Lord.PushEnergy();
    }

    private static int HighestLevel(Player lord) => Math.Max(1, lord.Data.Int("monster_lock_lv"));
}
