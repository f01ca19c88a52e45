/*
 * Sends every request of the Requests table under every fault of s_faultCases, then checks which
 * notice is open and how often the failure callback has run. Deviations are collected in a list,
 * so that one run shows all of them. The starting data holds enough goods for the requests to be
 * repeated for each fault.
 */
using Movra.Engine.Widgets;
using Movra.Game.Tests.Events;
using Movra.Server;

namespace Movra.Game.Tests.Net;

/// <summary>Tests requests whose screens ignore taps until the request has succeeded or failed.</summary>
public sealed class PlayerRequestTests() : EventTest("""
    {"user_info": {"vip_lv": 9}, "bagView": {"item_list": {"DIVINE1": 200, "DIVINE2": 9, "HOE": 3, "ROSES": 9}},
     "ladyInfo": {"FindNum": 9, "PYList": {"MM1": {"D2": 50, "D4": 9000}}}}
    """)
{
    /// <summary>
    /// The faults to test: how often each occurs, whether the player signs out meanwhile, which screen shows the
    /// notice, and how often the request's failure callback must run.
    /// </summary>
    private static readonly (Fault Fault, int Times, bool SignsOut, string Notice, int FailureCount)[] s_faultCases =
    [
        (new Fault.ErrorCode("msg_code_4"), 1, false, "AutoHiddenMessageUI", 1),
        (new Fault.Text("<html>"), 1, false, "MessageBox", 1),
        (new Fault.LostReply(), 3, false, "CommonTipUI", 0),
        (new Fault.ErrorCode("msg_code_4"), 1, true, "", 0),
    ];

    private static ZubActivityController Activities => GlobalManager.main_actor!.GetZubActivityController();

    private static LoverController Lovers => LoverController.Instance;

    /// <summary>
    /// A property and not a static field, because Lovers.RequestFindOne and RequestFindAll bind to
    /// the controller that exists when the table is read, which must be after EnterGame.
    /// </summary>
    private static (string Action, Action<Action> Send)[] Requests =>
    [
        ("LadyAction.FindOne", Lovers.RequestFindOne),
        ("LadyAction.FindAll", Lovers.RequestFindAll),
        ("LadyAction.guessRose", static onFailure => Lovers.RequestGuessRose("MM1", 1, onFailure)),
        ("LadyAction.SkillAddCulture", static onFailure => Lovers.RequestSkillAdd("MM1", "LS1", 1, onFailure)),
        ("AttackAction.getGjBoxReward",
            static onFailure => GlobalManager.main_actor!.Need<GuaJiController>().GetHangUpReward(null, onFailure)),
        ("FeedAction.divineDraw", static onFailure => Activities.TarotLottery(2, null, onFailure)),
        ("TreasureAction.digTreasure", static onFailure => Activities.requestDigTreasure("HOE", 1, null, onFailure)),
        ("PairMatchAction.openCard", static onFailure => Activities.ReqPairMatchActionOpenCard(0, null, onFailure)),
        ("MiniGameAction.play", static onFailure => ZubActivityController.GameWin(1, true, isAccepted =>
        {
            // GameWin reports success and refusal through the same callback, so only a refusal is
            // passed on as a failure.
            if (!isAccepted)
                onFailure();
        })),
    ];

    [Fact]
    public void A_failure_is_reported_once_and_a_lost_reply_is_requested_again_until_it_arrives()
    {
        EnterGame();
        // The request itself is the work of this loop: it draws again until the server returns a
        // type other than 1.
        while (Request("FeedAction.divineLottery").res.GetInt("type") == 1)
        {
        }
        // PairMatchAction.openCard needs a running match, so an opponent is picked from the list
        // and the match started first.
        Request("PairMatchAction.selectChallenger", "targetObj",
            Request("PairMatchAction.view").res.GetStringList("targetList")[0]);
        Request("PairMatchAction.start");
        List<string> findings = [];
        foreach (var (action, send) in Requests)
            foreach (var (fault, times, signsOut, notice, expectedFailures) in s_faultCases)
            {
                var failures = 0;
                // A reply lost three times uses up the client's own attempts and opens
                // CommonTipUI. Closing that screen sends the request once more, now without a
                // fault, so no failure is expected.
                Faults.AddHttpFault(action, fault, times);
                send(() => failures++);
                // Signs out while the request is still under way; after that, neither a notice nor
                // the callback may follow.
                if (signsOut)
                    GlobalManager.requestMgr.EndSession();
                WaitUntilIdle(0.5f);
                // Joins all open notices, so two at once, such as "MessageBox CommonTipUI", match
                // no expected value and become a finding.
                var shownNotice = string.Join(' ',
                    s_faultCases.Select(static row => row.Notice).Distinct().Where(UIMgr.instance.IsUIActive));
                if (shownNotice == "CommonTipUI")
                    PointerEvents.Current.ClickOn(UIMgr.instance.GetUI(shownNotice)!.Need("Close"));
                // Lets the repeated request finish, because a late failure callback must still be
                // counted.
                WaitUntilIdle();
                if ((shownNotice, failures) != (notice, expectedFailures))
                    findings.Add($"{action}, {fault}: {failures} failures, {shownNotice}");
                // Closes leftover notices, which would otherwise be taken for those of the next
                // case.
                UIMgr.instance.CloseUI("MessageBox");
                UIMgr.instance.CloseUI("AutoHiddenMessageUI");
            }
        Assert.True(findings.Count == 0, string.Join('\n', findings));
        AssertServerAgrees();
    }
}
