using System.Text.Json.Nodes;

namespace Movra.Server;

// Weddings and the guests' blessings. Each player whose knight marries stores a copy of the blessings.
internal sealed partial class Marriages
{
    public static void RecordMarriage(Child child, JsonObject partner)
    {
        var (record, now) = (child.Record, child.Lord.Now);
        child.Lord.CountDeed(Deed.Spend, child.Lord.ServerData.Long($"lovers.gifts.{child.Id}.D"), "D");
        EndProposal(child);
        child.Lord.ServerData.Drop("lovers.markets." + child.Id);
        (partner["MarriageTime"], partner["w_e_t"]) = (now, now + Rules(child.Lord.Tx).Int("wedding_time"));
        record["Status"] = Child.Married;
        record["proposeTime"] = 0;
        record["MarriageShow"] = 1;
        record["CoupleInfo"] = partner;
        record["blessingVal"] = 0;
        record.Remove("w_g_t");
        child.Lord.Recalculate();
    }

    public static Child RequireMarried(Transaction tx, string id) =>
        FindPlayersChild(tx, id) is { Status: Child.Married } child
        ? child : throw new RefusalException("Marriage_isOver");

    public static JsonObject WeddingView(Child child, Player viewer)
    {
        var shown = child.Card();
        (shown["CoupleInfo"], shown["w_g_t"]) = (child.Spouse!.DeepClone(), child.Record["w_g_t"]?.DeepClone());
        shown.Set("CoupleInfo.w_g_t", child.Record["w_g_t"]?.DeepClone());
        return new JsonObject
        {
            ["OffspringInfo"] = shown, ["blessingVal"] = child.Record.Int("blessingVal"),
            ["blessingList"] = new JsonArray([.. Blessings(child).Select(blessing => blessing.Value!.DeepClone())]),
            ["blessingStatus"] = Blessings(child).ContainsKey($"{viewer.Id}") ? 1 : 0,
        };
    }

    /// <summary>Adds a guest's blessing. The guest receives a gift for the first few blessings of a day.</summary>
    public static void Bless(Child child, Player guest)
    {
        if (child.Spouse.Long("w_e_t") <= guest.Now)
            throw new RefusalException("Marriage_isOver");
        if (Couple(child).Any(spouse => spouse.Lord.Id == guest.Id) || Blessings(child).ContainsKey($"{guest.Id}"))
            throw RefusalException.Impossible();
        AddBlessing(child, guest.Id, guest.Name);
        guest.ServerData.Set("lovers.blessed", guest.ServerData.Int("lovers.blessed") + 1);
        if (guest.ServerData.Int("lovers.blessed") <= Rules(guest.Tx).Int("guest_gifts_a_day"))
            guest.Gain(Rules(guest.Tx)["guest_gift"]);
    }

    public static void TakeBlessingGift(Child child, int number)
    {
        child.Lord.Gain(
            GetUnclaimedGifts(child).FirstOrDefault(gift => gift.Number == number).Reward
            ?? throw RefusalException.Impossible());
        child.Record.Set($"w_g_t.{number}", 1);
    }

    public override void StartDay(Player player) => player.ServerData.Drop("lovers.blessed");

    /// <summary>
    /// Returns the gifts that the child's lord has earned by the guests' blessings but not claimed yet.
    /// </summary>
    private static IEnumerable<(int Number, JsonNode? Reward)> GetUnclaimedGifts(Child child) =>
        from tier in child.Lord.Tables["blessing_reward"].Select(static row => row.Value)
            .OrderBy(static row => row.Int("score")).Index()
        where tier.Item.Int("score") <= child.Record.Int("blessingVal")
            && child.Record.Int($"w_g_t.{tier.Index + 1}") == 0
        select (tier.Index + 1, tier.Item!["reward"]);

    private static JsonObject Blessings(Child child) => child.Lord.ServerData.GetOrAdd("lovers.blessings." + child.Id);

    /// <summary>
    /// Invites players to the wedding by a message in the kingdom's chat, and schedules the visit of the first NPC.
    /// </summary>
    private static void InviteGuests(Child child)
    {
        var card = new JsonObject { ["chatType"] = "wedding", ["OffspringId"] = child.Id };
        Chat.Post(
            child.Lord, Chat.World, $"{child.Record.Text("OffspringName")} & {child.Spouse.Text("OffspringName")}",
            card.ToJsonString());
        NpcActivities.ScheduleReaction(child.Lord.Tx, nameof(AttendWedding), child.Id);
    }

    private static void AddBlessing(Child child, long guestId, string guestName)
    {
        var rules = Rules(child.Lord.Tx);
        foreach (var spouse in Couple(child))
        {
            Blessings(spouse)[$"{guestId}"] =
                new JsonObject { ["userName"] = guestName, ["time"] = child.Lord.Now,
                    ["reward"] = rules["guest_gift"]!.DeepClone() };
            spouse.Record["blessingVal"] = Blessings(spouse).Count * rules.Int("blessing_points");
            PushChild(spouse);
        }
    }

    [Scheduled]
    private static void AttendWedding(Transaction tx, string id)
    {
        if (FindPlayersChild(tx, id) is not { Status: Child.Married } child || child.Spouse.Long("w_e_t") <= tx.Now
            || NpcActivities.PickNpc(tx, "castle >= @0", tx.Tables["kelda_rule"].Int("unlock_child")) is not { } guest)
            return;
        AddBlessing(child, guest.Id, guest.Name);
        if (Blessings(child).Count < Rules(tx).Int("seeded_guests"))
            NpcActivities.ScheduleReaction(tx, nameof(AttendWedding), id);
    }
}
