using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>
/// Proposals and marriages of knights, who are grown children with a title. A proposal is addressed to one lord or to
/// all, and is stored as a database row with a copy of the knight's data, the "card". NPCs have no children: their
/// knights are created when they are needed, and exist only as cards.
/// </summary>
internal sealed partial class Marriages : Feature
{
    public const long Everybody = 0;

    private const int ProposalBadge = 11;

    public override string Schema => """
        CREATE TABLE IF NOT EXISTS proposals (child TEXT PRIMARY KEY, target INTEGER NOT NULL, ends INTEGER NOT NULL, card TEXT NOT NULL);
        """;

    public static List<JsonObject> ProposalsTo(Transaction tx, long target) => tx.Sql
        .Column<string>("SELECT card FROM proposals WHERE target = @0 AND ends > @1 ORDER BY ends", target, tx.Now)
        .ConvertAll(SqlSession.ParseJson);

    /// <summary>
    /// Proposes a knight to one lord or to all. The gift is taken now, and returned if no marriage follows.
    /// </summary>
    public static void Propose(Child child, long target, string gift)
    {
        var (player, tx) = (child.Lord, child.Lord.Tx);
        if (target == player.Id || target != Everybody && tx.Lords.Find(target) is null)
            throw RefusalException.Impossible();
        if (target is not Everybody and < Lords.FirstNpcId && tx.Lords.Find(target)!.HasBlocked(player))
            throw new RefusalException("suitor_refused");
        CheckFree(child);
        player.ServerData.Set(
            "lovers.gifts." + child.Id,
            new JsonObject { [gift] = Pay(player, child.StageRow, gift, isRefundable: true) });
        (child.Record["Status"], child.Record["proposeTime"]) =
            (Child.Proposing, AddProposal(tx, child.Card(), target));
        if (target >= Lords.FirstNpcId)
            NpcActivities.ScheduleReaction(tx, nameof(AnswerSuit), child.Id);
        else if (target == Everybody)
            tx.Scheduler.Schedule(nameof(AnswerSuit), child.Id, tx.Now + Rules(tx).Int("open_proposal_answered"));
    }

    /// <summary>
    /// Cancels a child's proposal and returns its gift. Does nothing if the child has none, because another lord may
    /// have just accepted it.
    /// </summary>
    public static void Withdraw(Child child)
    {
        if (child.Status != Child.Proposing)
            return;
        child.Lord.Gain(child.Lord.ServerData.At("lovers.gifts." + child.Id));
        (child.Record["Status"], child.Record["proposeTime"]) = (Child.Single, 0);
        EndProposal(child);
        PushChild(child);
    }

    public static void Reject(Player player, string knightId)
    {
        if (!ProposalsTo(player.Tx, player.Id).Any(card => card.Text("OffspringId") == knightId))
            return;
        if (FindPlayersChild(player.Tx, knightId) is { } child)
        {
            Withdraw(child);
            Mailbox.Notify(player.Tx, child.Lord.Id, "marry_mail_rejected", null, player.Name,
                child.Record.Text("OffspringName"));
        }
        DeleteProposal(player.Tx, knightId);
    }

    /// <summary>Marries a knight to a partner from a proposal or from the knight's marriage market.</summary>
    public static void Marry(Child child, string partnerId, string gift)
    {
        var (player, tx) = (child.Lord, child.Lord.Tx);
        CheckFree(child);
        var offers = ProposalsTo(tx, player.Id).Concat(ProposalsTo(tx, Everybody)).Concat(NpcMatches(child));
        var partner = offers.FirstOrDefault(card => card.Text("OffspringId") == partnerId)
            ?? throw new RefusalException("marry_gone");
        if (!IsMatch(child, partner))
            throw new RefusalException("marriage_39");
        Pay(player, player.Tables["child"][partner.Text("OffspringType")], gift);
        if (FindPlayersChild(tx, partnerId) is { } other)
        {
            RecordMarriage(other, child.Card());
            PushChild(other);
            Mailbox.Notify(
                tx, other.Lord.Id, "marry_mail_accepted", null, player.Name, other.Record.Text("OffspringName"));
        }
        DeleteProposal(tx, partnerId);
        RecordMarriage(child, partner);
        InviteGuests(child);
    }

    public static void Divorce(Child child)
    {
        if (child.Spouse is not { } partner || partner.Long("w_e_t") > child.Lord.Now)
            throw RefusalException.Impossible();
        foreach (var spouse in Couple(child))
        {
            var gifts = EventExtensions.Sum(GetUnclaimedGifts(spouse).Select(static gift => gift.Reward));
            spouse.Lord.Gain(gifts);
            foreach (var key in (string[])["CoupleInfo", "MarriageShow", "blessingVal"])
                spouse.Record.Remove(key);
            spouse.Record["Status"] = Child.Single;
            spouse.Lord.ServerData.Drop("lovers.blessings." + spouse.Id);
            spouse.Lord.Recalculate();
            if (spouse == child)
                continue;
            PushChild(spouse);
            Mailbox.Notify(
                child.Lord.Tx, spouse.Lord.Id, "marry_mail_divorced", gifts.Count > 0 ? gifts : null, child.Lord.Name,
                spouse.Record.Text("OffspringName"));
        }
    }

    /// <summary>
    /// Copies a married knight's current values to the spouse's record, because the other family sees them and gets
    /// buffs from them.
    /// </summary>
    public static void UpdateSpouse(Child child)
    {
        if (child.Status != Child.Married
            || FindPlayersChild(child.Lord.Tx, child.Spouse.Text("OffspringId")) is not { Spouse: { } card } spouse)
            return;
        card.Merge(child.Card());
        spouse.Lord.Recalculate();
        PushChild(spouse);
    }

    public override void CatchUp(Player player)
    {
        if (player.Data.At("ladyInfo.OffspringList") is not null)
            foreach (var child in new Family(player).Children.Where(child =>
                child.Record.Long("proposeTime") <= player.Now))
                Withdraw(child);
    }

    public override IEnumerable<long> EndTimes(Player player) =>
        player.Data.At("ladyInfo.OffspringList").Members().Select(static child => child.Value.Long("proposeTime"));

    public override void OnConnected(Player player)
    {
        // Players with children receive the number of proposals even if it is 0, because their clients may still show
        // proposals that have ended.
        if (player.Data.At("ladyInfo.OffspringList").Members().Any() || ProposalsTo(player.Tx, player.Id).Count > 0)
            PushProposalCount(player.Tx, player.Id);
    }

    private static JsonObject Rules(Transaction tx) => tx.Tables["family"];

    /// <summary>Returns a player's child by its id; null for the knight of an NPC.</summary>
    private static Child? FindPlayersChild(Transaction tx, string id) =>
        Child.LordOf(id) is < Lords.FirstNpcId and var lord && tx.FindPlayer(lord) is { } player
            ? new Family(player).FindChild(id) : null;

    private static List<Child> Couple(Child child) =>
        FindPlayersChild(child.Lord.Tx, child.Spouse.Text("OffspringId")) is { } other ? [child, other] : [child];

    private static bool IsMatch(Child child, JsonNode card) => Child.LordOf(card.Text("OffspringId")) != child.Lord.Id
        && card.Int("Qual") == child.Record.Int("Qual") && card.Int("Gender") != child.Record.Int("Gender");

    private static bool IsFree(Child child) => child.IsKnight && child.Status == Child.Single;

    private static void CheckFree(Child child)
    {
        if (!IsFree(child))
            throw new RefusalException("marriage_38");
    }

    /// <summary>Pushes a child's record to its lord's client, for example after a proposal has ended.</summary>
    private static void PushChild(Child child) => child.Lord.PushValue("ladyInfo.OffspringList." + child.Id);

    private static long Pay(Player player, JsonNode? row, string gift, bool isRefundable = false)
    {
        var price = row.Long("propose_need." + gift);
        if (price < 1)
            throw RefusalException.Impossible();
        if (isRefundable && gift == "D")
            player.ReserveDiamonds(price);
        else
            player.ChangeGoods(gift, -price);
        return price;
    }

    /// <returns>The time at which the proposal ends.</returns>
    private static long AddProposal(Transaction tx, JsonObject card, long target)
    {
        var endTime = tx.Now + Rules(tx).Int("proposal_time");
        tx.Sql.Run("DELETE FROM proposals WHERE ends <= @0", tx.Now);
        tx.Sql.Run(
            "INSERT OR REPLACE INTO proposals VALUES (@0, @1, @2, @3)", card.Text("OffspringId"), target, endTime,
            card);
        PushProposalCount(tx, target);
        return endTime;
    }

    private static void DeleteProposal(Transaction tx, string knightId)
    {
        var target = tx.Sql.Value<long>("SELECT target FROM proposals WHERE child = @0", knightId);
        tx.Sql.Run("DELETE FROM proposals WHERE child = @0", knightId);
        PushProposalCount(tx, target);
    }

    private static void EndProposal(Child child)
    {
        child.Lord.ServerData.Drop("lovers.gifts." + child.Id);
        child.Lord.Tx.Scheduler.Cancel(nameof(AnswerSuit), child.Id);
        DeleteProposal(child.Lord.Tx, child.Id);
    }

    internal static void PushProposalCount(Transaction tx, long player)
    {
        if (player != Everybody)
        {
            var tip = new JsonObject { ["k"] = $"{ProposalBadge}", ["v"] = $"{ProposalsTo(tx, player).Count}" };
            tx.Pushes.ToPlayer(player, AckSysNoticeRedTip, new JsonObject { ["redTip"] = new JsonArray(tip) });
        }
    }
}
