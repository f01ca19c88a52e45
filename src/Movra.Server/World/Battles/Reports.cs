using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>
/// Letters of what happened on the map. Their words are a name, x and y, then what each tells besides.
/// </summary>
internal static class Reports
{
    /// <summary>To the lord of a march, about its target.</summary>
    public static void Tell(March march, string key, JsonNode? goods = null) =>
        Send(march.Turn, march.Owner, key, march.Target, march.Data.Text("queue.name"), goods: goods);

    /// <summary>To those who were to help at a place that others have taken meanwhile.</summary>
    public static void TellTaken(List<March> helpers) => helpers.ForEach(static march => Tell(march, "report_taken"));

    /// <summary>To every lord on both sides. Each attacker reads what his own armies carry home.</summary>
    /// <param name="attackersKey">Of their letter, when it is to tell something else than victory or defeat.</param>
    public static void Tell(FieldBattle battle, string? attackersKey = null)
    {
        var report = new JsonObject
        {
            ["won"] = battle.IsWon, ["attack_might"] = battle.AttackMight, ["defence_might"] = battle.DefenceMight,
            ["attackers"] = new JsonArray([.. battle.Attackers.Select(force => force.View())]),
            ["defenders"] = new JsonArray([.. battle.Defenders.Select(force => force.View())]),
        };
        var empty = "@" + new CellViews(battle.Turn).NameOf(battle.Turn.Cells.At(battle.Place));
        attackersKey ??= battle.IsWon ? "report_attack_won" : "report_attack_lost";
        TellSide(battle.Attackers, battle.Defenders, attackersKey, null);
        // Who waits for his army hears at once how it went.
        foreach (var lord in battle.Attackers.Select(static force => force.Lord?.Id).OfType<long>().Distinct())
            battle.Turn.Pushes.ToPlayer(lord, AckSystemNotice, new JsonObject { ["type"] = attackersKey + "_title" });
        report["loot"] = LoadOf(battle.Attackers);
        // Who was attacked knows his own place and wants to see the enemy's.
        TellSide(
            battle.Defenders, battle.Attackers, battle.IsWon ? "report_defence_lost" : "report_defence_won",
            battle.Attackers[0].Lord?.Place);

        static JsonObject LoadOf(IEnumerable<Force> forces) => forces
            .SelectMany(force => force.March?.Load.Amounts() ?? []).GroupBy(good => good.Id)
            .Select(good => (good.Key, good.Sum(load => load.Amount))).ToTree();

        void TellSide(List<Force> side, List<Force> enemy, string key, Place? lead)
        {
            foreach (var forces in side.Where(force => force.Lord != null).GroupBy(force => force.Lord!.Id))
            {
                var goods = side == battle.Attackers ? LoadOf(forces) : null;
                var fallen = forces.SelectMany(force => force.FallenSoldiers).ToList();
                Send(
                    battle.Turn, forces.Key, key, battle.Place, enemy.FirstOrDefault()?.Name ?? empty,
                    report, goods, [fallen.Sum(kind => kind.Wounded), fallen.Sum(kind => kind.Dead),
                        enemy.Sum(force => force.Beaten)], lead);
            }
        }
    }

    /// <param name="lead">Where the letter leads, if not to the place that it tells of.</param>
    public static void Send(
        Turn turn, long lord, string key, Place place, string name, JsonObject? report = null, JsonNode? goods = null,
        long[]? more = null, Place? lead = null) =>
        Letters.Send(turn, lord, LetterKind.Battle, new JsonObject
        {
            ["key"] = key, ["reward"] = goods?.DeepClone(), ["report"] = report?.DeepClone(),
            ["words"] = new JsonArray(
                [name, $"{place.X}", $"{place.Y}", .. (more ?? []).Select(number => (JsonNode)$"{number:N0}")]),
            ["pos"] = PositionOf(lead ?? place),
        });

    private static JsonObject PositionOf(Place place) =>
        new() { ["k"] = place.Kingdom, ["x"] = place.X, ["y"] = place.Y };
}
