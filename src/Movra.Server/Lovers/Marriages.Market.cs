using System.Text.Json.Nodes;

namespace Movra.Server;

// The market, and what seeded lords do in it.
internal sealed partial class Marriages
{
    /// <summary>The open proposals of other players that suit a knight, then matches from seeded lords.</summary>
    /// <param name="isRefreshed">New matches are paid for now; else they come when their time is up.</param>
    public static JsonObject Market(Child child, bool isRefreshed)
    {
        CheckFree(child);
        var (player, turn) = (child.Lord, child.Lord.Turn);
        var market = player.Own.Need("lovers.markets." + child.Id);
        var prices = turn.Tables["kelda_rule"];
        var isOver = market.Number("ends") <= turn.Now;
        if (isOver)
            (market["refreshes"], market["ends"]) = (0, turn.Now + Rules(turn).Int("market_time"));
        if (isRefreshed)
        {
            player.Change("D", -(prices.Int("first_fresh") + prices.Int("fresh_add") * market.Int("refreshes")));
            market["refreshes"] = market.Int("refreshes") + 1;
        }
        if (isOver || isRefreshed)
            market["matches"] = new JsonArray(
                [.. Enumerable.Range(0, Rules(turn).Int("market_size")).Select(_ => MatchFor(child))]);
        var offers = ProposalsTo(turn, Everybody).Where(card => Suits(child, card)).Concat(SeededMatches(child));
        return new JsonObject
        {
            ["RefreshCount"] = market.Int("refreshes"), ["RefreshMarriageTime"] = market.Number("ends"),
            ["MarriageList"] = new JsonArray([.. offers]),
        };
    }

    /// <summary>A knight of a seeded lord, or of any, who suits this one.</summary>
    public static JsonObject MatchFor(Child child, LordSummary? lord = null)
    {
        var turn = child.Lord.Turn;
        lord ??= Habits.Somebody(turn, "castle >= @0", turn.Tables["kelda_rule"].Int("unlock_child"))
            ?? throw new Refusal("marry_gone");
        var card = Child.Newborn(
            turn, $"{lord.Id}-{turn.Dice.Next()}", child.Record.Int("Qual"),
            Child.Boy + Child.Girl - child.Record.Int("Gender"));
        (card["OffspringType"], card["TitleStatus"], card["parentName"]) =
            (child.Record.Text("OffspringType"), 1, lord.Name);
        card["OffspringName"] = Child.AnyName(turn, card);
        card["Level"] = turn.Dice.Next(child.Record.Int("Level"), child.Row.Int("lv_limit") + 1);
        return card;
    }

    private static IEnumerable<JsonObject> SeededMatches(Child child) =>
        (child.Lord.Own.At($"lovers.markets.{child.Id}.matches") as JsonArray ?? [])
            .Select(card => card!.DeepClone().AsObject());

    [Due]
    private static void AnswerSuit(Turn turn, string id)
    {
        if (Played(turn, id) is not { Status: Child.Proposing } child)
            return;
        var partner = MatchFor(
            child, turn.Lords.Find(turn.Rows.Value<long>("SELECT target FROM proposals WHERE child = @0", id)));
        Wed(child, partner);
        TellOf(child);
        Celebrate(child);
        Letters.Notify(turn, child.Lord.Id, "marry_mail_accepted", null, partner.Text("parentName"),
            child.Record.Text("OffspringName"));
    }

    [Habit]
    private static bool AskForAKnight(Player player)
    {
        if (ProposalsTo(player.Turn, player.Id).Count > 0 || new Family(player).Children.Find(IsFree) is not { } child)
            return false;
        Post(player.Turn, MatchFor(child), player.Id);
        return true;
    }
}
