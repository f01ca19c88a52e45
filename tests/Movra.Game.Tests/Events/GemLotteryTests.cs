using Movra.Engine.Widgets;
using Movra.Server;

namespace Movra.Game.Tests.Events;

public sealed class GemLotteryTests() : EventTest("{}", runningEvent: "GEM_LOTTERY")
{
    private const string CelebrationScreen = UICelebration.Screen, NextPriceAction = "FeedAction.gemLotteryView";

    [Fact]
    public void The_wheel_turns_after_the_next_price_has_arrived()
    {
        OpenWheel();
        Faults.AddHttpFault(NextPriceAction, new Fault.SlowReply(TimeSpan.FromSeconds(1)));
        PointerEvents.Current.ClickOn(FindVisible(CelebrationScreen, "TurnBtn")!);
        WaitFor(static () => FindVisible(CelebrationScreen, "FullScreenBlock") != null);
        Assert.Equal(1, Store.GetInt("gemLotteryView.draw_num"));
        WaitFor(static () => UIMgr.instance.IsUIActive("SpecialRewardUI"));
    }

    [Fact]
    public void Each_draw_gives_a_prize_even_if_the_next_price_is_refused()
    {
        OpenWheel();
        for (var draw = 0; draw < 2; draw++)
        {
            Faults.AddHttpFault(NextPriceAction, new Fault.ErrorCode("msg_code_4"));
            Tap(CelebrationScreen, "TurnBtn");
            WaitFor(static () => UIMgr.instance.IsUIActive("SpecialRewardUI"));
            UIMgr.instance.CloseUI("SpecialRewardUI");
        }
    }

    private void OpenWheel()
    {
        EnterGame();
        InTransaction(static tx => tx.GetPlayer(1).CountDeed(Deed.Recharge, 10_000));
        EnterGame();
        UICelebration.Show("GemLottery");
        WaitUntilIdle();
    }
}
