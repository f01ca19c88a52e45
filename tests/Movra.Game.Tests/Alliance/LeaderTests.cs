/*
 * Follows an officer who calls a vote against the leader, takes his place a day later, gives a
 * title to a deputy and merges his alliance into another. Advance, from the base class, skips the
 * waiting times for server and client together. A second test types into the notice editor while
 * its request is still pending.
 */
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Alliance;

/// <summary>An officer of the alliance whose seeded leader has long been away.</summary>
public sealed class LeaderTests() : OfficerTest("""
    {"user_info":{"score":{"D":5000}},"maincity":{"building_list":{"1":{"build_lv":6}}},"group":{"gid":"32","status":7}}
    """)
{
    private const string Home = UIStrongestUnion.Screen, Hub = UIStrongestUnionFunction.Screen,
        Members = UIStrongestUnionMember.Screen;
    /// <summary>
    /// LongestAnswer is the number of seconds after which the other alliance is expected to have
    /// answered the offer.
    /// </summary>
    private const int Day = 86400, LongestAnswer = 61;

    [Fact]
    public void A_vote_makes_him_the_leader_who_gives_titles_and_merges()
    {
        UIStrongestUnion.Show();
        Click(Screen(Home), "btn_setting");
        Click(Screen(Hub), "UnionImpeachBtn");
        Click(Screen("ImpeachUI"), "ImpeachBtn");
        Answer("vote_accuse_leader", "word_ok");
        // The tally shows that the vote has begun. If the clock moved earlier, the day could pass
        // without a vote.
        WaitFor(() => Screen("ImpeachUI").xSubObject("Tally").ActiveSelf);
        Click(Screen("ImpeachUI"), "Close");
        Click(Screen(Hub), "Close");
        Advance(Day);
        WaitFor(() => Union.IsLeader);

        Click(Screen(Home), "btn_member");
        Click(Deputy("ManagerBtn"));
        Click(Screen("StrongestUnionManagerUI"), "OfficialTitles");
        Click(Screen("StrongestUnionOfficalTitlesUI").xWidget<XList>("xlist")[0].Object.Need("btn_appoint"));
        WaitFor(() => !IsOpen("StrongestUnionOfficalTitlesUI") && Deputy("icon_titlebg").ActiveSelf);
        Click(Screen(Members), "Close");

        // The query is lazy, so page 2 is requested only if page 1 has no match. Both alliances
        // must fit into one: with a limit of 50, 30 and 20 members pass, but 30 and 21 don't.
        // First throws if nothing matches.
        var other = Enumerable.Range(1, 2)
            .SelectMany(page => Request("GroupAction.groupRanking", "page", page).res.GetSubJsonTreeList("rank"))
            .First(union => union.GetInt("merge_open") == 1 && union.GetString("gid") != Union.gid
                && union.GetInt("member") + Union.group.GetInt("member") <= union.GetInt("maxmember")).GetString("gid");
        UIOthersStrongestUnion.Show(other, false, false);
        Click(Screen(UIOthersStrongestUnion.Screen), "btnMerge");
        var offer = Screen("UnionMergeApplyUI");
        Click(offer, "ContainerUnionLeader/receive");
        Click(offer, "ContainerUnionData/receive");
        Click(offer, "btnApply");
        WaitFor(() => offer.xSubObject("btnCancle").ActiveSelf);
        Advance(LongestAnswer);
        WaitFor(() => Union.gid == other && Union.status == UnionRank.R3);
    }

    [Fact]
    public void What_he_types_before_the_latest_notice_has_come_stays()
    {
        UIStrongestUnionEditorNotice.Show("inner");
        // One short frame sends the request but leaves it unanswered, which the assertion
        // confirms; otherwise the test would prove nothing.
        Host.RunFrame(0.02f);
        Assert.True(GlobalManager.requestMgr.isBusy);
        UIMgr.instance.GetUI("StrongestUnionEditorNoticeUI")
            .FindWidget<TextInput>("InputeContentBg")!.Insert("Muster at dawn");

        Assert.EndsWith("Muster at dawn",
            Screen("StrongestUnionEditorNoticeUI").xWidget<TextInput>("InputeContentBg").Text);
    }

    /// <summary>
    /// Looks up the first deputy's row at each call, so a wait sees the current row.
    /// </summary>
    private SceneObject Deputy(string part) =>
        Screen(Members).xWidget<XList>("DeputyUnionLeader/List")[0].Object.Need(part);
}
