using System.Text.Json.Nodes;

namespace Movra.Server;

// Weddings and their blessings. Each of the two families keeps its own copy of them.
internal sealed partial class Marriages
{
    public static void Wed(Child child, JsonObject partner)
    {
        var (record, now) = (child.Record, child.Lord.Now);
        child.Lord.Did(Deed.Spend, child.Lord.Own.Number($"lovers.gifts.{child.Id}.D"), "D");
        EndProposal(child);
        child.Lord.Own.Drop("lovers.markets." + child.Id);
        (partner["MarriageTime"], partner["w_e_t"]) = (now, now + Rules(child.Lord.Turn).Int("wedding_time"));
        record["Status"] = Child.Married;
        record["proposeTime"] = 0;
        record["MarriageShow"] = 1;
        record["CoupleInfo"] = partner;
        record["blessingVal"] = 0;
        record.Remove("w_g_t");
        child.Lord.Recount();
    }

    public static Child Spouse(Turn turn, string id) =>
        Played(turn, id) is { Status: Child.Married } child ? child : throw new Refusal("Marriage_isOver");

    public static JsonObject WeddingView(Child child, Player viewer)
    {
        var shown = child.Card();
        (shown["CoupleInfo"], shown["w_g_t"]) = (child.Partner!.DeepClone(), child.Record["w_g_t"]?.DeepClone());
        shown.Set("CoupleInfo.w_g_t", child.Record["w_g_t"]?.DeepClone());
        return new JsonObject
        {
            ["OffspringInfo"] = shown, ["blessingVal"] = child.Record.Int("blessingVal"),
            ["blessingList"] = new JsonArray([.. Blessings(child).Select(blessing => blessing.Value!.DeepClone())]),
            ["blessingStatus"] = Blessings(child).ContainsKey($"{viewer.Id}") ? 1 : 0,
        };
    }

    /// <summary>The first few blessings of a guest's day are thanked for with a gift.</summary>
    public static void Bless(Child child, Player guest)
    {
        if (child.Partner.Number("w_e_t") <= guest.Now)
            throw new Refusal("Marriage_isOver");
        if (Couple(child).Any(spouse => spouse.Lord.Id == guest.Id) || Blessings(child).ContainsKey($"{guest.Id}"))
            throw Refusal.Impossible();
        AddBlessing(child, guest.Id, guest.Name);
        guest.Own.Set("lovers.blessed", guest.Own.Int("lovers.blessed") + 1);
        if (guest.Own.Int("lovers.blessed") <= Rules(guest.Turn).Int("guest_gifts_a_day"))
            guest.Gain(Rules(guest.Turn)["guest_gift"]);
    }

    public static void TakeBlessingGift(Child child, int number)
    {
        child.Lord.Gain(
            GiftsFor(child).FirstOrDefault(gift => gift.Number == number).Reward ?? throw Refusal.Impossible());
        child.Record.Set($"w_g_t.{number}", 1);
    }

    public override void StartDay(Player player) => player.Own.Drop("lovers.blessed");

    /// <summary>What the blessings have earned a family and it hasn't taken.</summary>
    private static IEnumerable<(int Number, JsonNode? Reward)> GiftsFor(Child child) =>
        from tier in child.Lord.Tables["blessing_reward"].Select(static row => row.Value)
            .OrderBy(static row => row.Int("score")).Index()
        where tier.Item.Int("score") <= child.Record.Int("blessingVal")
            && child.Record.Int($"w_g_t.{tier.Index + 1}") == 0
        select (tier.Index + 1, tier.Item!["reward"]);

    private static JsonObject Blessings(Child child) => child.Lord.Own.Need("lovers.blessings." + child.Id);

    /// <summary>The card in the chat leads guests to the wedding.</summary>
    private static void Celebrate(Child child)
    {
        var card = new JsonObject { ["chatType"] = "wedding", ["OffspringId"] = child.Id };
        Chat.Post(
            child.Lord, Chat.World, $"{child.Record.Text("OffspringName")} & {child.Partner.Text("OffspringName")}",
            card.ToJsonString());
        Habits.Soon(child.Lord.Turn, nameof(AttendWedding), child.Id);
    }

    private static void AddBlessing(Child child, long guest, string name)
    {
        var rules = Rules(child.Lord.Turn);
        foreach (var spouse in Couple(child))
        {
            Blessings(spouse)[$"{guest}"] =
                new JsonObject { ["userName"] = name, ["time"] = child.Lord.Now,
                    ["reward"] = rules["guest_gift"]!.DeepClone() };
            spouse.Record["blessingVal"] = Blessings(spouse).Count * rules.Int("blessing_points");
            TellOf(spouse);
        }
    }

    [Due]
    private static void AttendWedding(Turn turn, string id)
    {
        if (Played(turn, id) is not { Status: Child.Married } child || child.Partner.Number("w_e_t") <= turn.Now
            || Habits.Somebody(turn, "castle >= @0", turn.Tables["kelda_rule"].Int("unlock_child")) is not { } guest)
            return;
        AddBlessing(child, guest.Id, guest.Name);
        if (Blessings(child).Count < Rules(turn).Int("seeded_guests"))
            Habits.Soon(turn, nameof(AttendWedding), id);
    }
}
