/*
 * Drives an officer's screens from a vote against the leader to a merger, with Advance skipping
 * the day of voting and the time for the reply. Two shorter tests check the order in which data
 * arrives: a notice that loads after the user has typed, and alliance data that is loaded before
 * the alliance's page opens.
 */
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Alliance;

/// <summary>
/// Tests the screens of an officer. His alliance's leader, an NPC, hasn't been online for a long time.
/// </summary>
public sealed class OfficerScreenTests() : OfficerTest("""
    {"user_info":{"score":{"D":5000}},"maincity":{"building_list":{"1":{"build_lv":6}}},"group":{"gid":"32","status":7}}
    """)
{
    private const string AllianceScreen = UIStrongestUnion.Screen, MenuScreen = UIStrongestUnionFunction.Screen,
        MembersScreen = UIStrongestUnionMember.Screen;
    private const int Day = 86400, MaxReplySeconds = 61;

    [Fact]
    public void A_vote_makes_an_officer_the_leader_who_grants_a_title_and_merges_the_alliance()
    {
        UIStrongestUnion.Show();
        Click(Screen(AllianceScreen), "btn_setting");
        Click(Screen(MenuScreen), "UnionImpeachBtn");
        Click(Screen("ImpeachUI"), "ImpeachBtn");
        Answer("vote_accuse_leader", "word_ok");
        // Waits until the vote is running, because a day that passes before it has started would
        // not count for it.
        WaitFor(() => Screen("ImpeachUI").xSubObject("Tally").ActiveSelf);
        Advance(Day);
        // The vote's screen stays open during that day, so it has to remove the tally by itself
        // when the officer becomes the leader.
        WaitFor(() => Union.IsLeader && !Screen("ImpeachUI").xSubObject("Tally").ActiveSelf);
        // A leader can't call a vote against himself.
        WaitFor(() => !Screen("ImpeachUI").xSubObject("ImpeachBtn").ActiveSelf);
        Click(Screen("ImpeachUI"), "Close");
        Click(Screen(MenuScreen), "Close");

        Click(Screen(AllianceScreen), "btn_member");
        Click(FindInDeputyRow("ManagerBtn"));
        Click(Screen("StrongestUnionManagerUI"), "OfficialTitles");
        Click(Screen("StrongestUnionOfficalTitlesUI").xWidget<XList>("xlist")[0].Object.Need("btn_appoint"));
        WaitFor(() => !IsOpen("StrongestUnionOfficalTitlesUI") && FindInDeputyRow("icon_titlebg").ActiveSelf);
        Click(Screen(MembersScreen), "Close");

        // Searches the first two pages of the ranking, asking for the second only if the first has
        // no match. The other alliance must accept mergers, differ from his own and have room for
        // both: 28 and 22 members fit a limit of 50, 29 and 22 don't. Without a match, First
        // throws.
        var otherAlliance = Enumerable.Range(1, 2)
            .SelectMany(page => Request("GroupAction.groupRanking", "page", page).res.GetSubJsonTreeList("rank"))
            .First(union => union.GetInt("merge_open") == 1 && union.GetString("gid") != Union.gid
                && union.GetInt("member") + Union.group.GetInt("member") <= union.GetInt("maxmember")).GetString("gid");
        UIOthersStrongestUnion.Show(otherAlliance, false, false);
        Click(Screen(UIOthersStrongestUnion.Screen), "btnMerge");
        var mergeScreen = Screen("UnionMergeApplyUI");
        Click(mergeScreen, "ContainerUnionLeader/receive");
        Click(mergeScreen, "ContainerUnionData/receive");
        Click(mergeScreen, "btnApply");
        // The button for cancelling shows that the offer has been made, so the time for the reply
        // can pass.
        WaitFor(() => mergeScreen.xSubObject("btnCancle").ActiveSelf);
        Advance(MaxReplySeconds);
        // After the merger he belongs to the other alliance and has rank R3 there instead of being
        // a leader.
        WaitFor(() => Union.gid == otherAlliance && Union.status == UnionRank.R3);
    }

    [Fact]
    public void Text_typed_before_the_latest_notice_has_been_loaded_is_kept()
    {
        UIStrongestUnionEditorNotice.Show("inner");
        // Runs just long enough to send the request. The assertion makes sure that the text is
        // typed before the reply.
        Host.RunFrame(0.02f);
        Assert.True(GlobalManager.requestMgr.isBusy);
        UIMgr.instance.GetUI("StrongestUnionEditorNoticeUI")
            .FindWidget<TextInput>("InputeContentBg")!.Insert("Muster at dawn");

        // Compares only the end, because the loaded notice may stand before the typed text.
        Assert.EndsWith("Muster at dawn",
            Screen("StrongestUnionEditorNoticeUI").xWidget<TextInput>("InputeContentBg").Text);
    }

    [Fact]
    public void A_vote_is_announced_on_the_alliances_page_even_if_another_page_has_loaded_the_alliance_first()
    {
        InTransaction(static tx =>
        {
            var alliance = tx.GetPlayer(1).Alliance!;
            // Starts the vote on the server with the id of a member other than the test's player,
            // whose id is 1.
            alliance.Impeach(alliance.Members.First(static member => member.Id != 1).Id);
        });
        // The client has to know of the vote before it loads the alliance. That load comes before
        // the page opens, and the page must still show RuleUI.
        WaitFor(Union.IsShowImpeachVoteRedPoint);
        Union.GetMyUnionInfo(null);
        UIStrongestUnion.Show();
        WaitFor(static () => IsOpen("RuleUI"));
    }

    /// <summary>
    /// Finds the row anew at each call, since the list may have been rebuilt while a wait is
    /// polling.
    /// </summary>
    private SceneObject FindInDeputyRow(string childName) =>
        Screen(MembersScreen).xWidget<XList>("DeputyUnionLeader/List")[0].Object.Need(childName);
}
