using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>
/// Sends mails about events on the map. "words" are the values for the placeholders in a mail's text: a name, x, y and
/// further numbers.
/// </summary>
internal static class Reports
{
    /// <summary>Sends the owner of a march a mail about its target.</summary>
    public static void Notify(March march, string key, JsonNode? goods = null) =>
        Send(march.Tx, march.OwnerId, key, march.Target, march.Data.Text("queue.name"), goods: goods);

    /// <summary>Informs the owners of approaching reinforcements that another lord has taken the target.</summary>
    public static void NotifyTaken(List<March> helpers) =>
        helpers.ForEach(static march => Notify(march, "report_taken"));

    /// <summary>
    /// Sends a report to every lord on both sides. Attackers also see what their own armies carry home.
    /// </summary>
    /// <param name="attackersKey">The localisation key of the attackers' mail; null for the usual texts for victory and
    /// defeat.</param>
    public static void Notify(FieldBattle battle, string? attackersKey = null)
    {
        var report = new JsonObject
        {
            ["won"] = battle.IsWon, ["attack_might"] = battle.AttackMight, ["defence_might"] = battle.DefenceMight,
            ["attackers"] = new JsonArray([.. battle.Attackers.Select(force => force.GetReportEntry())]),
            ["defenders"] = new JsonArray([.. battle.Defenders.Select(force => force.GetReportEntry())]),
        };
        var placeName = "@" + new CellViews(battle.Tx).NameOf(battle.Tx.Cells.At(battle.Place));
        attackersKey ??= battle.IsWon ? "report_attack_won" : "report_attack_lost";
        SendToSide(battle.Attackers, battle.Defenders, attackersKey, null);
        // Also sends the attackers a notice, so that they learn the result without opening the mail.
        foreach (var lordId in battle.Attackers.Select(static force => force.Lord?.Id).OfType<long>().Distinct())
            battle.Tx.Pushes.ToPlayer(lordId, AckSystemNotice, new JsonObject { ["type"] = attackersKey + "_title" });
        report["loot"] = SumLoads(battle.Attackers);
        // Links the defenders' mail to the castle of the attacking leader, because they know where the battle was.
        SendToSide(
            battle.Defenders, battle.Attackers, battle.IsWon ? "report_defence_lost" : "report_defence_won",
            battle.Attackers[0].Lord?.Place);

        static JsonObject SumLoads(IEnumerable<Force> forces) => forces
            .SelectMany(force => force.March?.Cargo.Amounts() ?? []).GroupBy(good => good.Id)
            .Select(good => (good.Key, good.Sum(load => load.Amount))).ToTree();

        void SendToSide(List<Force> side, List<Force> enemy, string key, Place? linkedPlace)
        {
            foreach (var forces in side.Where(force => force.Lord != null).GroupBy(force => force.Lord!.Id))
            {
                var goods = side == battle.Attackers ? SumLoads(forces) : null;
                var casualties = forces.SelectMany(force => force.SoldierCasualties).ToList();
                Send(
                    battle.Tx, forces.Key, key, battle.Place, enemy.FirstOrDefault()?.Name ?? placeName,
                    report, goods, [casualties.Sum(kind => kind.Wounded), casualties.Sum(kind => kind.Dead),
                        enemy.Sum(force => force.CasualtyCount)], linkedPlace);
            }
        }
    }

    /// <param name="link">The position that the mail links to; null for <paramref name="place"/>.</param>
    public static void Send(
        Transaction tx, long lordId, string key, Place place, string name, JsonObject? report = null, JsonNode? goods =
        null,
        long[]? numbers = null, Place? link = null) =>
        Mailbox.Send(tx, lordId, MailKind.Battle, new JsonObject
        {
            ["key"] = key, ["reward"] = goods?.DeepClone(), ["report"] = report?.DeepClone(),
            ["words"] = new JsonArray(
                [name, $"{place.X}", $"{place.Y}", .. (numbers ?? []).Select(number => (JsonNode)$"{number:N0}")]),
            ["pos"] = PositionOf(link ?? place),
        });

    private static JsonObject PositionOf(Place place) =>
        new() { ["k"] = place.Kingdom, ["x"] = place.X, ["y"] = place.Y };
}
