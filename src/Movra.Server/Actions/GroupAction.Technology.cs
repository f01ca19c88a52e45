/*
 * Lets members donate to the alliance's technologies, and lets its officers start research,
 * recommend a technology and activate a skill. Donations of resources are limited by a single
 * stored time, "donations_full": each one moves it further ahead, and the number left is derived
 * from it, so nothing has to be refilled periodically. Donations for diamonds don't touch that
 * time, but cost more with each one on the same day. ReportDonations sends the resulting figures
 * and therefore comes last.
 */
using System.Text.Json.Nodes;

namespace Movra.Server;

// The alliance's technology. All members can donate to it. The leader and members of rank R4 choose what to research.
internal sealed partial class GroupAction
{
    private const string Diamonds = "D";
    private const int DiamondPriceStep = 10;

    private JsonNode? DonationRules => Tables["lord_power"]["donation"];

    /// <summary>The seconds until all donations of resources are available again.</summary>
    private long SecondsToFullDonations => Math.Max(0, Player.ServerData.Long("donations_full") - Now);

    /// <summary>
    /// Subtracts the donations still to be recovered, rounded up. With a maximum of 20 and 600
    /// seconds each, 601 seconds make (601 + 599) / 600 = 2, so 18 are left; 0 seconds make 0, so
    /// all 20 are.
    /// </summary>
    private long DonationsLeft =>
        DonationRules.Long("power_max") - (
            SecondsToFullDonations + DonationRules.Long("time") - 1) / DonationRules.Long("time");

    private long DiamondDonations => Player.GetTally(Deed.Donate, Diamonds, Player.Today);

    public void techView()
    {
        var alliance = RequireAlliance(AllianceRank.R1);
        Reply.Merge(alliance.TechState);
        ReportDonations(alliance);
    }

    public void doDonate()
    {
        var alliance = RequireAlliance(AllianceRank.R1);
        var id = Form.Id("tech_id");
        var asEnergy = Form.Int("d_type") == 2;
        if (!alliance.CanReceiveDonation(id, asEnergy))
            throw new RefusalException("union_tech_full");
        var row = alliance.TechRow(id);
        // The price in diamonds grows by one step per donation today: 10 for the first, 30 for the
        // third. Other donations cost the first entry of "need_res".
        var (currency, price) = Form.Int("type") == 2
            ? (Diamonds, (DiamondDonations + 1) * DiamondPriceStep)
            : row["need_res"].Amounts().First();
        // Adds the time for one donation to what remains: with 600 seconds each, 601 become 1201.
        // If none is left, it throws before anything is paid.
        if (currency != Diamonds)
            Player.ServerData["donations_full"] = DonationsLeft > 0
                ? Now + SecondsToFullDonations + DonationRules.Long("time")
                : throw RefusalException.Impossible();
        Player.ChangeGoods(currency, -price);
        // Of 20 equally likely numbers, 0 gives 5, the four from 1 to 4 give 2, and the other 15
        // give 1. That is 5%, 20% and 75%.
        var multiplier = Tx.Random.Next(20) switch { 0 => 5, < 5 => 2, _ => 1 };
        alliance.Donate(Player.Id, id, asEnergy, multiplier);
        Player.AllianceCoins += row.Long("add_POINT_P") * multiplier;
        // Counted after the price was determined, because DiamondDonations reads this tally.
        Player.CountDeed(Deed.Donate, 1, currency);
        Reply.Merge(alliance.TechState.GetOrAdd("tech_list." + id));
        Reply["multiple"] = multiplier;
        ReportDonations(alliance);
    }

    public void techUpgrade()
    {
        var alliance = RequireAlliance(AllianceRank.R4);
        var id = Form.Id("tech_id");
        // Distinguishes a research in progress, which can happen in normal play, from a technology
        // that can't be researched for another reason.
        if (!alliance.CanResearch(id))
            throw alliance.IsResearching ? new RefusalException("union_tech_busy") : RefusalException.Impossible();
        alliance.Research(id, LordSummary.Of(Player));
        (Reply["up_tech_time"], Reply["up_tech_lv"]) =
            (alliance.TechState.Long("up_tech_time"), alliance.TechLevel(id) + 1);
        ReportDonations(alliance);
    }

    public void setRecommendTech()
    {
        var alliance = RequireAllianceForChange(AllianceRank.R4);
        var id = Form.Id("tech_id");
        // Technologies whose "activation" is 0 allow only type 1, and those with 1 allow types 1
        // and 2.
        var maxType = 1 + alliance.TechRow(id).Int("activation");
        (alliance.TechState["re_tech_id"], alliance.TechState["re_tech_type"]) =
            (id, Form.Int("re_tech_type", 1, maxType));
    }

    public void setGroupSkill()
    {
        var alliance = RequireAllianceForChange(AllianceRank.R4);
        alliance.ActivateSkill(Form.Id("tech_id"));
        foreach (var key in (string[])["skill_lv", "skill_end_time", "skill_cd_time"])
            Reply[key] = alliance.TechState.Long(key);
        Reply["group_energy"] = 0;
    }

    private void ReportDonations(Alliance alliance)
    {
        (Reply["group_gold"], Reply["group_score"], Reply["donate_num"]) =
            (Player.AllianceCoins, alliance.GetStock(Alliance.ScoreResource), DonationsLeft);
        Reply["d_donate_num"] = Tables["kelda_rule"].Long("donation_limit") - DiamondDonations;
        // Seconds until the next donation is recovered, from 1 to the full time. With 600 seconds
        // each, 1200 give 1199 % 600 + 1 = 600, where a plain remainder would give 0, and 601 give
        // 1.
        Reply["donate_last_time"] = SecondsToFullDonations == 0
            ? 0 : (SecondsToFullDonations - 1) % DonationRules.Long("time") + 1;
        Reply["group_res"] = Tables["union_warehouse"]
            .Select(stock => (stock.Key, alliance.GetStock(stock.Key))).ToTree();
    }
}
