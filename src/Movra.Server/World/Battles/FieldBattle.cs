using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>A battle on the map, without chance: the greater might wins, and a tie goes to the defender.</summary>
internal sealed record FieldBattle(
    Turn Turn, Place Place, List<Force> Attackers, List<Force> Defenders, long AttackMight, long DefenceMight)
{
    private const int MarkSeconds = 300;

    public bool IsWon => AttackMight > DefenceMight;

    /// <summary>Takes the losses from both sides and counts their deeds. Loot and letters are the caller's.</summary>
    public static FieldBattle Fight(Turn turn, Place place, List<Force> attackers, List<Force> defenders)
    {
        var battle = new FieldBattle(
            turn, place, attackers, defenders, MightOf(attackers, defenders), MightOf(defenders, attackers));
        var (winners, losers) = battle.IsWon ? (attackers, defenders) : (defenders, attackers);
        var loss = turn.Tables["field_battle"].Real("loss");
        var closeness =
            Math.Min(battle.AttackMight, battle.DefenceMight) / Math.Max(
                1.0, Math.Max(battle.AttackMight, battle.DefenceMight));
        losers.ForEach(force => force.Lose(loss));
        winners.ForEach(force => force.Lose(loss * closeness * closeness));
        if (attackers.Concat(defenders).Any(force => force.Lord == null))
            return battle;

        CountKills(winners, losers);
        CountKills(losers, winners);
        foreach (var lord in winners.Select(force => force.Lord!).Distinct())
        {
            lord.Did(Deed.WarWon);
            lord.Did(battle.IsWon ? Deed.AttackWon : Deed.DefenceWon);
        }
        foreach (var lord in losers.Select(force => force.Lord!).Distinct())
            lord.Did(Deed.WarLost);
        var mark = new JsonObject
        {
            ["k"] = place.Kingdom, ["x"] = place.X, ["y"] = place.Y, ["tp"] = battle.IsWon ? 2 : 1,
            ["et"] = turn.Now + MarkSeconds,
        };
        Recent(turn, place.Kingdom)[$"{place.Kingdom}_{place.X}_{place.Y}"] = mark.DeepClone();
        turn.Pushes.ToKingdom(place.Kingdom, AckSysNoticeMiniMapFire, mark);
        return battle;
    }

    /// <summary>The battles between lords that a kingdom's overview still marks.</summary>
    public static JsonObject Recent(Turn turn, int kingdom)
    {
        var marks = turn.Fact("battle_marks").Need($"{kingdom}");
        foreach (var (place, _) in marks.Where(mark => mark.Value.Number("et") <= turn.Now).ToList())
            marks.Remove(place);
        return marks;
    }

    public static long MightOf(List<Force> side, List<Force> enemy)
    {
        var byType = enemy.SelectMany(
            force =>
                force.Army.Soldiers.Select(kind => (Type: force.Lord!.SoldierRow(kind.Id).Int("type"), kind.Amount)))
            .Where(kind => kind.Type != 0).ToLookup(kind => kind.Type, kind => kind.Amount);
        var all = Math.Max(1.0, byType.Sum(type => type.Sum()));
        return (long)side.Sum(force => force.Might(type => byType[type].Sum() / all));
    }

    /// <summary>Each lord is credited by his share of the soldiers.</summary>
    private static void CountKills(List<Force> side, List<Force> enemy)
    {
        var fallen = enemy.Sum(force => force.Beaten);
        var all = Math.Max(1, side.Sum(force => force.Army.Size));
        side.ForEach(force => force.Lord!.Did(Deed.Kill, fallen * force.Army.Size / all));
    }
}
