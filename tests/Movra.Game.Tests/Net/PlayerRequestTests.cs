using Movra.Engine.Widgets;
using Movra.Game.Tests.Events;
using Movra.Server;

namespace Movra.Game.Tests.Net;

/// <summary>Requests whose screens block taps until the request has succeeded or failed.</summary>
public sealed class PlayerRequestTests() : EventTest("""
    {"user_info": {"vip_lv": 9}, "bagView": {"item_list": {"DIVINE1": 200, "DIVINE2": 9, "HOE": 3, "ROSES": 9}},
     "ladyInfo": {"FindNum": 9, "PYList": {"MM1": {"D2": 50, "D4": 9000}}}}
    """)
{
    /// <summary>
    /// The faults to test: how often each occurs, whether the player signs out meanwhile, which screen shows the
    /// notice, and how often the request's failure callback must run.
    /// </summary>
    private static readonly (Fault Fault, int Times, bool Leaves, string Notice, int Failures)[] s_failures =
    [
        (new Fault.ErrorCode("msg_code_4"), 1, false, "AutoHiddenMessageUI", 1),
        (new Fault.Text("<html>"), 1, false, "MessageBox", 1),
        (new Fault.LostReply(), 3, false, "CommonTipUI", 0),
        (new Fault.ErrorCode("msg_code_4"), 1, true, "", 0),
    ];

    private static ZubActivityController Activities => GlobalManager.main_actor!.GetZubActivityController();

    private static LoverController Lovers => LoverController.Instance;

    private static (string Action, Action<Action> Send)[] Requests =>
    [
        ("LadyAction.FindOne", Lovers.RequestFindOne),
        ("LadyAction.FindAll", Lovers.RequestFindAll),
        ("LadyAction.guessRose", static failed => Lovers.RequestGuessRose("MM1", 1, failed)),
        ("LadyAction.SkillAddCulture", static failed => Lovers.RequestSkillAdd("MM1", "LS1", 1, failed)),
        ("AttackAction.getGjBoxReward",
            static failed => GlobalManager.main_actor!.Need<GuaJiController>().GetHangUpReward(null, failed)),
        ("FeedAction.divineDraw", static failed => Activities.TarotLottery(2, null, failed)),
        ("TreasureAction.digTreasure", static failed => Activities.requestDigTreasure("HOE", 1, null, failed)),
        ("PairMatchAction.openCard", static failed => Activities.ReqPairMatchActionOpenCard(0, null, failed)),
        ("MiniGameAction.play", static failed => ZubActivityController.GameWin(1, true, isKept =>
        {
            if (!isKept)
                failed();
        })),
    ];

    [Fact]
    public void A_failure_is_reported_once_and_a_lost_reply_is_requested_again_until_it_comes()
    {
        EnterGame();
        while (Request("FeedAction.divineLottery").res.GetInt("type") == 1)
        {
        }
        Request("PairMatchAction.selectChallenger", "targetObj",
            Request("PairMatchAction.view").res.GetStringList("targetList")[0]);
        Request("PairMatchAction.start");
        List<string> findings = [];
        foreach (var (action, send) in Requests)
            foreach (var (fault, times, signsOut, notice, expectedFailures) in s_failures)
            {
                var failures = 0;
                Faults.Http(action, fault, times);
                send(() => failures++);
                if (signsOut)
                    GlobalManager.requestMgr.EndSession();
                WaitUntilIdle(0.5f);
                var shownNotice = string.Join(' ',
                    s_failures.Select(static failure => failure.Notice).Distinct().Where(UIMgr.instance.IsUIActive));
                if (shownNotice == "CommonTipUI")
                    PointerEvents.Current.ClickOn(UIMgr.instance.GetUI(shownNotice)!.Need("Close"));
                WaitUntilIdle();
                if ((shownNotice, failures) != (notice, expectedFailures))
                    findings.Add($"{action}, {fault}: {failures} failures, {shownNotice}");
                UIMgr.instance.CloseUI("MessageBox");
                UIMgr.instance.CloseUI("AutoHiddenMessageUI");
            }
        Assert.True(findings.Count == 0, string.Join('\n', findings));
        AssertServerAgrees();
    }
}
