using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>
/// Proposals and marriages of knights. A proposal is a row with the knight's card, for one lord or for all. The knights
/// of seeded lords are made up when they are needed, and exist as such cards only.
/// </summary>
internal sealed partial class Marriages : Feature
{
    public const long Everybody = 0;

    private const int RedTip = 11;

    public override string Schema => """
        CREATE TABLE IF NOT EXISTS proposals (child TEXT PRIMARY KEY, target INTEGER NOT NULL, ends INTEGER NOT NULL, card TEXT NOT NULL);
        """;

    public static List<JsonObject> ProposalsTo(Turn turn, long target) => turn.Rows
        .Column<string>("SELECT card FROM proposals WHERE target = @0 AND ends > @1 ORDER BY ends", target, turn.Now)
        .ConvertAll(Rows.Tree);

    /// <summary>The gift is kept aside, and comes back if no marriage follows.</summary>
    public static void Propose(Child child, long target, string gift)
    {
        var (player, turn) = (child.Lord, child.Lord.Turn);
        if (target == player.Id || target != Everybody && turn.Lords.Find(target) is null)
            throw Refusal.Impossible();
        if (target is not Everybody and < Lords.FirstSeeded && turn.Lords.Find(target)!.HasBlocked(player))
            throw new Refusal("suitor_refused");
        CheckFree(child);
        player.Own.Set(
            "lovers.gifts." + child.Id, new JsonObject { [gift] = Pay(player, child.Row, gift, isHeld: true) });
        (child.Record["Status"], child.Record["proposeTime"]) = (Child.Proposing, Post(turn, child.Card(), target));
        if (target >= Lords.FirstSeeded)
            Habits.Soon(turn, nameof(AnswerSuit), child.Id);
        else if (target == Everybody)
            turn.Agenda.Set(nameof(AnswerSuit), child.Id, turn.Now + Rules(turn).Int("open_proposal_answered"));
    }

    /// <summary>Does nothing when the proposal has just been accepted.</summary>
    public static void Withdraw(Child child)
    {
        if (child.Status != Child.Proposing)
            return;
        child.Lord.Gain(child.Lord.Own.At("lovers.gifts." + child.Id));
        (child.Record["Status"], child.Record["proposeTime"]) = (Child.Single, 0);
        EndProposal(child);
        TellOf(child);
    }

    public static void Reject(Player player, string suitor)
    {
        if (!ProposalsTo(player.Turn, player.Id).Any(card => card.Text("OffspringId") == suitor))
            return;
        if (Played(player.Turn, suitor) is { } child)
        {
            Withdraw(child);
            Letters.Notify(player.Turn, child.Lord.Id, "marry_mail_rejected", null, player.Name,
                child.Record.Text("OffspringName"));
        }
        Unlist(player.Turn, suitor);
    }

    /// <summary>Accepts a proposal, or a match of the child's market.</summary>
    public static void Marry(Child child, string partnerId, string gift)
    {
        var (player, turn) = (child.Lord, child.Lord.Turn);
        CheckFree(child);
        var offers = ProposalsTo(turn, player.Id).Concat(ProposalsTo(turn, Everybody)).Concat(SeededMatches(child));
        var partner = offers.FirstOrDefault(card => card.Text("OffspringId") == partnerId)
            ?? throw new Refusal("marry_gone");
        if (!Suits(child, partner))
            throw new Refusal("marriage_39");
        Pay(player, player.Tables["child"][partner.Text("OffspringType")], gift);
        if (Played(turn, partnerId) is { } other)
        {
            Wed(other, child.Card());
            TellOf(other);
            Letters.Notify(
                turn, other.Lord.Id, "marry_mail_accepted", null, player.Name, other.Record.Text("OffspringName"));
        }
        Unlist(turn, partnerId);
        Wed(child, partner);
        Celebrate(child);
    }

    public static void Divorce(Child child)
    {
        if (child.Partner is not { } partner || partner.Number("w_e_t") > child.Lord.Now)
            throw Refusal.Impossible();
        foreach (var spouse in Couple(child))
        {
            var gifts = Prizes.Sum(GiftsFor(spouse).Select(static gift => gift.Reward));
            spouse.Lord.Gain(gifts);
            foreach (var key in (string[])["CoupleInfo", "MarriageShow", "blessingVal"])
                spouse.Record.Remove(key);
            spouse.Record["Status"] = Child.Single;
            spouse.Lord.Own.Drop("lovers.blessings." + spouse.Id);
            spouse.Lord.Recount();
            if (spouse == child)
                continue;
            TellOf(spouse);
            Letters.Notify(
                child.Lord.Turn, spouse.Lord.Id, "marry_mail_divorced", gifts.Count > 0 ? gifts : null, child.Lord.Name,
                spouse.Record.Text("OffspringName"));
        }
    }

    /// <summary>What a married knight becomes, the other family sees and gains, too.</summary>
    public static void Follow(Child child)
    {
        if (child.Status != Child.Married
            || Played(child.Lord.Turn, child.Partner.Text("OffspringId")) is not { Partner: { } card } spouse)
            return;
        card.Merge(child.Card());
        spouse.Lord.Recount();
        TellOf(spouse);
    }

    public override void CatchUp(Player player)
    {
        if (player.Data.At("ladyInfo.OffspringList") is not null)
            foreach (var child in new Family(player).Children.Where(child =>
                child.Record.Number("proposeTime") <= player.Now))
                Withdraw(child);
    }

    public override IEnumerable<long> Ends(Player player) =>
        player.Data.At("ladyInfo.OffspringList").Members().Select(static child => child.Value.Number("proposeTime"));

    public override void OnConnected(Player player)
    {
        // Who has children may have heard of suitors who are gone by now.
        if (player.Data.At("ladyInfo.OffspringList").Members().Any() || ProposalsTo(player.Turn, player.Id).Count > 0)
            PushCount(player.Turn, player.Id);
    }

    private static JsonObject Rules(Turn turn) => turn.Tables["family"];

    /// <summary>Null for the knight of a seeded lord.</summary>
    private static Child? Played(Turn turn, string id) =>
        Child.LordOf(id) is < Lords.FirstSeeded and var lord && turn.FindPlayer(lord) is { } player
            ? new Family(player).FindChild(id) : null;

    private static List<Child> Couple(Child child) =>
        Played(child.Lord.Turn, child.Partner.Text("OffspringId")) is { } other ? [child, other] : [child];

    private static bool Suits(Child child, JsonNode card) => Child.LordOf(card.Text("OffspringId")) != child.Lord.Id
        && card.Int("Qual") == child.Record.Int("Qual") && card.Int("Gender") != child.Record.Int("Gender");

    private static bool IsFree(Child child) => child.IsKnight && child.Status == Child.Single;

    private static void CheckFree(Child child)
    {
        if (!IsFree(child))
            throw new Refusal("marriage_38");
    }

    /// <summary>His client hears how a proposal has ended.</summary>
    private static void TellOf(Child child) => child.Lord.PushValue("ladyInfo.OffspringList." + child.Id);

    private static long Pay(Player player, JsonNode? rank, string gift, bool isHeld = false)
    {
        var price = rank.Number("propose_need." + gift);
        if (price < 1)
            throw Refusal.Impossible();
        if (isHeld && gift == "D")
            player.SetAside(price);
        else
            player.Change(gift, -price);
        return price;
    }

    /// <returns>When it ends.</returns>
    private static long Post(Turn turn, JsonObject card, long target)
    {
        var ends = turn.Now + Rules(turn).Int("proposal_time");
        turn.Rows.Run("DELETE FROM proposals WHERE ends <= @0", turn.Now);
        turn.Rows.Run(
            "INSERT OR REPLACE INTO proposals VALUES (@0, @1, @2, @3)", card.Text("OffspringId"), target, ends, card);
        PushCount(turn, target);
        return ends;
    }

    private static void Unlist(Turn turn, string child)
    {
        var target = turn.Rows.Value<long>("SELECT target FROM proposals WHERE child = @0", child);
        turn.Rows.Run("DELETE FROM proposals WHERE child = @0", child);
        PushCount(turn, target);
    }

    private static void EndProposal(Child child)
    {
        child.Lord.Own.Drop("lovers.gifts." + child.Id);
        child.Lord.Turn.Agenda.Cancel(nameof(AnswerSuit), child.Id);
        Unlist(child.Lord.Turn, child.Id);
    }

    private static void PushCount(Turn turn, long player)
    {
        if (player != Everybody)
        {
            var tip = new JsonObject { ["k"] = $"{RedTip}", ["v"] = $"{ProposalsTo(turn, player).Count}" };
            turn.Pushes.ToPlayer(player, AckSysNoticeRedTip, new JsonObject { ["redTip"] = new JsonArray(tip) });
        }
    }
}
