/*
 * Hands out alliance gifts and lets NPC allies donate, research and call for supplies. A recharge
 * or a defeated lair arrives in OnDeed, which has GiveToMembers store a gift in the server data of
 * each of the alliance's players; GiveGift takes the same path with a random gift. CanOpen is the
 * shared rule behind both the badge count and the choice of the gift to drop. The technology part
 * keeps its state in the alliance, not here.
 */
using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>The technologies and gifts of alliances, and how NPC lords contribute to both.</summary>
internal sealed class AllianceServices : Feature
{
    private const int MaxGifts = 50, NpcDonations = 5;

    /// <summary>Returns the player's gifts by index. Opened gifts have a "reward".</summary>
    public static JsonObject GiftsOf(Player player) => player.ServerData.GetOrAdd("alliance_gifts.list");

    /// <summary>
    /// A gift stops counting once it has a "reward" or its end time has passed; at exactly the end
    /// time it can still be opened.
    /// </summary>
    public static bool CanOpen(Player player, JsonNode? gift) =>
        gift?["reward"] is null && gift.Long("time") >= player.Now;

    public static int UnopenedGiftCount(Player player) => GiftsOf(player).Count(gift => CanOpen(player, gift.Value));

    /// <summary>
    /// Gives each NPC alliance level 1 or 2 of the technologies at the roots of the tree, and some donations.
    /// </summary>
    public override void InitializeWorld(Transaction tx)
    {
        foreach (var alliance in tx.Sql.Column<long>("SELECT id FROM alliances WHERE leader >= @0",
            Lords.FirstNpcId)
            .Select(id => Alliance.Find(tx, id)!))
        {
            var roots = alliance.Technologies.Where(tech => tech.Value.Int("0.pos.y") == 1)
                .Select(tech => tech.Key).ToList();
            // Even alliance ids get level 1, odd ones level 2.
            foreach (var id in roots)
                alliance.TechState.Set($"tech_list.{id}.lv", 1 + alliance.Id % 2);
            // The first five members by id pass 5, 4, 3, 2 and 1 to Donate, taking the roots in
            // turn and starting over when these run out.
            foreach (var (index, member) in alliance.Members.Take(NpcDonations).Index())
                alliance.Donate(member.Id, roots[index % roots.Count], asEnergy: false, NpcDonations - index);
        }
    }

    public override IEnumerable<JsonObject?> Buffs(Player player) => player.Alliance?.TechBuffs() ?? [];

    public override void Describe(Alliance alliance, Player? member, JsonObject record)
    {
        if (member is null)
            return;
        record["score"] = alliance.GetStock(Alliance.ScoreResource);
        record.Set("tipNum.gift", UnopenedGiftCount(member));
    }

    public override void OnDeed(Player player, string deed, long amount, string target)
    {
        // The "or" joins the two patterns, so an alliance is required for both deeds. Each deed
        // needs a row in "union_gift", because First throws if none matches.
        if (deed is Deed.Recharge or Deed.LairDefeated && player.Alliance is { } alliance)
            GiveToMembers(alliance, player.Tables["union_gift"].First(gift => gift.Value.Text("deed") == deed).Key);
    }

    private static void GiveToMembers(Alliance alliance, string giftId)
    {
        var end = alliance.Tx.Now + alliance.Tx.Tables["union_gift"].Long(giftId + ".time");
        foreach (var member in alliance.Players)
        {
            var gifts = GiftsOf(member);
            // Counts up separately from the list, so that the index of a removed gift isn't used
            // again.
            var index = member.ServerData.Long("alliance_gifts.last") + 1;
            member.ServerData.Set("alliance_gifts.last", index);
            gifts[$"{index}"] = new JsonObject { ["item"] = giftId, ["time"] = end };
            // The 51st gift pushes out the first one that is opened or expired. If all can still
            // be opened, the default pair has a null key, and the first gift in the list goes
            // instead.
            if (gifts.Count > MaxGifts)
                gifts.Remove(gifts.FirstOrDefault(gift => !CanOpen(member, gift.Value)).Key ?? gifts.First().Key);
        }
        alliance.PushBadge(Alliance.GiftBadge, UnopenedGiftCount);
    }

    private static LordSummary? PickNpcAlly(Player player) =>
        player.HasAlliance ? NpcActivities.PickNpc(player.Tx, "alliance = @0", player.AllianceId) : null;

    [NpcActivity]
    private static bool GiveGift(Player player)
    {
        if (PickNpcAlly(player) is null)
            return false;
        GiveToMembers(player.Alliance!,
            player.Tx.Random.Pick(player.Tables["union_gift"].Select(gift => gift.Key).ToList()));
        return true;
    }

    [NpcActivity]
    private static bool AskForSupplies(Player player)
    {
        // The day is stored with the alliance, so its members share one call per day.
        if (PickNpcAlly(player) is not { } ally || player.Alliance!.Data.Text("aid_day") == player.Today)
            return false;
        player.Alliance.Data["aid_day"] = player.Today;
        player.Alliance.CallForAid(ally);
        return true;
    }

    /// <summary>
    /// Makes an NPC ally donate, if possible to the recommended technology or skill, and an NPC leader start the
    /// next research and, unless the player may do so himself, activate a charged skill.
    /// </summary>
    [NpcActivity]
    private static bool FurtherTechnology(Player player)
    {
        if (PickNpcAlly(player) is not { } ally || player.Alliance is not { } alliance)
            return false;
        // True sorts first and the sort is stable: the recommended id leads, and the others keep
        // their order.
        var techIds = alliance.Technologies.Select(tech => tech.Key)
            .OrderByDescending(id => id == alliance.TechState.Text("re_tech_id")).ToList();
        // If the recommended entry can't take energy, the donation falls through to the first
        // technology that accepts an ordinary one.
        if (alliance.TechState.Int("re_tech_type") == 2 && alliance.CanReceiveDonation(techIds[0], asEnergy: true))
            alliance.Donate(ally.Id, techIds[0], asEnergy: true, NpcDonations);
        else if (techIds.Find(id => alliance.CanReceiveDonation(id, asEnergy: false)) is { } techId)
            alliance.Donate(ally.Id, techId, asEnergy: false, NpcDonations);
        // Research and skills are left to a leader who is a player. The activity still counts as
        // done.
        if (alliance.LeaderId < Lords.FirstNpcId)
            return true;
        if (techIds.Find(id => alliance.CanResearch(id)
            && alliance.CanAfford(alliance.TechRow(id)["need_union_res"])) is { } nextTechId)
            alliance.Research(nextTechId, player.Tx.Lords.Find(alliance.LeaderId)!);
        // R4 and the leader compare as higher ranks, so for them the skill is left alone.
        if (player.AllianceRank < AllianceRank.R4 && alliance.TechState.Long("skill_cd_time") <= player.Now
            && techIds.Find(alliance.IsCharged) is { } skillId)
        {
            alliance.ActivateSkill(skillId);
            alliance.NotifyChangeBy(alliance.LeaderId);
        }
        return true;
    }
}
