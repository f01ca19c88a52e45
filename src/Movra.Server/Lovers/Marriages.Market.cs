using System.Text.Json.Nodes;

namespace Movra.Server;

// The marriage market, and how NPCs accept and make proposals.
internal sealed partial class Marriages
{
    /// <summary>
    /// Returns the partners whom a knight can choose from: matching knights whom other players have proposed to
    /// everybody, followed by knights of NPCs.
    /// </summary>
    /// <param name="buysNewMatches">Whether the player pays diamonds to replace the NPCs' knights now. Otherwise they
    /// are only replaced when their time is up.</param>
    public static JsonObject OpenMarket(Child child, bool buysNewMatches)
    {
        CheckFree(child);
        var (player, tx) = (child.Lord, child.Lord.Tx);
        var market = player.ServerData.GetOrAdd("lovers.markets." + child.Id);
        var prices = tx.Tables["kelda_rule"];
        var isExpired = market.Long("ends") <= tx.Now;
        if (isExpired)
            (market["refreshes"], market["ends"]) = (0, tx.Now + Rules(tx).Int("market_time"));
        if (buysNewMatches)
        {
            player.ChangeGoods("D", -(prices.Int("first_fresh") + prices.Int("fresh_add") * market.Int("refreshes")));
            market["refreshes"] = market.Int("refreshes") + 1;
        }
        if (isExpired || buysNewMatches)
            market["matches"] = new JsonArray(
                [.. Enumerable.Range(0, Rules(tx).Int("market_size")).Select(_ => CreateMatch(child))]);
        var offers = ProposalsTo(tx, Everybody).Where(card => IsMatch(child, card)).Concat(NpcMatches(child));
        return new JsonObject
        {
            ["RefreshCount"] = market.Int("refreshes"), ["RefreshMarriageTime"] = market.Long("ends"),
            ["MarriageList"] = new JsonArray([.. offers]),
        };
    }

    /// <summary>
    /// Creates a knight whom the child can marry. The new knight belongs to the given NPC, or to a random one.
    /// </summary>
    public static JsonObject CreateMatch(Child child, LordSummary? npc = null)
    {
        var tx = child.Lord.Tx;
        npc ??= NpcActivities.PickNpc(tx, "castle >= @0", tx.Tables["kelda_rule"].Int("unlock_child"))
            ?? throw new RefusalException("marry_gone");
        var card = Child.Newborn(
            tx, $"{npc.Id}-{tx.Random.Next()}", child.Record.Int("Qual"),
            Child.Boy + Child.Girl - child.Record.Int("Gender"));
        (card["OffspringType"], card["TitleStatus"], card["parentName"]) =
            (child.Record.Text("OffspringType"), 1, npc.Name);
        card["OffspringName"] = Child.PickName(tx, card);
        card["Level"] = tx.Random.Next(child.Record.Int("Level"), child.StageRow.Int("lv_limit") + 1);
        return card;
    }

    private static IEnumerable<JsonObject> NpcMatches(Child child) =>
        (child.Lord.ServerData.At($"lovers.markets.{child.Id}.matches") as JsonArray ?? [])
            .Select(card => card!.DeepClone().AsObject());

    [Scheduled]
    private static void AnswerSuit(Transaction tx, string id)
    {
        if (FindPlayersChild(tx, id) is not { Status: Child.Proposing } child)
            return;
        var partner = CreateMatch(
            child, tx.Lords.Find(tx.Sql.Value<long>("SELECT target FROM proposals WHERE child = @0", id)));
        RecordMarriage(child, partner);
        PushChild(child);
        InviteGuests(child);
        Mailbox.Notify(tx, child.Lord.Id, "marry_mail_accepted", null, partner.Text("parentName"),
            child.Record.Text("OffspringName"));
    }

    [NpcActivity]
    private static bool AskForAKnight(Player player)
    {
        if (ProposalsTo(player.Tx, player.Id).Count > 0 || new Family(player).Children.Find(IsFree) is not { } child)
            return false;
        AddProposal(player.Tx, CreateMatch(child), player.Id);
        return true;
    }
}
