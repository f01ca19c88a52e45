using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>
/// A battle on the map. Nothing is random: the side with the greater might wins, and the defender wins a tie.
/// </summary>
internal sealed record FieldBattle(
    Transaction Tx, Place Place, List<Force> Attackers, List<Force> Defenders, long AttackMight, long DefenceMight)
{
    private const int MarkerSeconds = 300;

    public bool IsWon => AttackMight > DefenceMight;

    /// <summary>
    /// Fights a battle and applies the losses to both sides. A battle between lords also counts in their statistics and
    /// is marked on the map. Callers handle loot and reports.
    /// </summary>
    public static FieldBattle Fight(Transaction tx, Place place, List<Force> attackers, List<Force> defenders)
    {
        var battle = new FieldBattle(
            tx, place, attackers, defenders, MightOf(attackers, defenders), MightOf(defenders, attackers));
        var (winners, losers) = battle.IsWon ? (attackers, defenders) : (defenders, attackers);
        var loss = tx.Tables["field_battle"].Double("loss");
        var closeness =
            Math.Min(battle.AttackMight, battle.DefenceMight) / Math.Max(
                1.0, Math.Max(battle.AttackMight, battle.DefenceMight));
        losers.ForEach(force => force.ApplyLosses(loss));
        winners.ForEach(force => force.ApplyLosses(loss * closeness * closeness));
        if (attackers.Concat(defenders).Any(force => force.Lord == null))
            return battle;

        CountKills(winners, losers);
        CountKills(losers, winners);
        foreach (var lord in winners.Select(force => force.Lord!).Distinct())
        {
            lord.CountDeed(Deed.WarWon);
            lord.CountDeed(battle.IsWon ? Deed.AttackWon : Deed.DefenceWon);
        }
        foreach (var lord in losers.Select(force => force.Lord!).Distinct())
            lord.CountDeed(Deed.WarLost);
        var marker = new JsonObject
        {
            ["k"] = place.Kingdom, ["x"] = place.X, ["y"] = place.Y, ["tp"] = battle.IsWon ? 2 : 1,
            ["et"] = tx.Now + MarkerSeconds,
        };
        RecentMarkers(tx, place.Kingdom)[$"{place.Kingdom}_{place.X}_{place.Y}"] = marker.DeepClone();
        tx.Pushes.ToKingdom(place.Kingdom, AckSysNoticeMiniMapFire, marker);
        return battle;
    }

    /// <summary>
    /// Returns the markers that a kingdom's overview map shows for recent battles between lords. Deletes expired
    /// markers.
    /// </summary>
    public static JsonObject RecentMarkers(Transaction tx, int kingdom)
    {
        var markers = tx.WorldData("battle_marks").GetOrAdd($"{kingdom}");
        foreach (var (place, _) in markers.Where(mark => mark.Value.Long("et") <= tx.Now).ToList())
            markers.Remove(place);
        return markers;
    }

    public static long MightOf(List<Force> side, List<Force> enemy)
    {
        var byType = enemy.SelectMany(
            force =>
                force.Army.Soldiers.Select(kind => (Type: force.Lord!.SoldierRow(kind.Id).Int("type"), kind.Amount)))
            .Where(kind => kind.Type != 0).ToLookup(kind => kind.Type, kind => kind.Amount);
        var total = Math.Max(1.0, byType.Sum(type => type.Sum()));
        return (long)side.Sum(force => force.Might(type => byType[type].Sum() / total));
    }

    /// <summary>
    /// Credits each lord of one side with a share of the enemy's casualties, in proportion to his number of soldiers.
    /// </summary>
    private static void CountKills(List<Force> side, List<Force> enemy)
    {
        var casualties = enemy.Sum(force => force.CasualtyCount);
        var total = Math.Max(1, side.Sum(force => force.Army.Size));
        side.ForEach(force => force.Lord!.CountDeed(Deed.Kill, casualties * force.Army.Size / total));
    }
}
