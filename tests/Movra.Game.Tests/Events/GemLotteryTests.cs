using Movra.Server;

namespace Movra.Game.Tests.Events;

public sealed class GemLotteryTests() : EventRoad("{}", during: "GEM_LOTTERY")
{
    [Fact]
    public void The_wheel_turns_and_pays_though_the_next_price_is_refused()
    {
        EnterGame();
        InTurn(static turn => turn.PlayerOf(1).Did(Deed.Recharge, 10_000));
        EnterGame();
        UICelebration.Show("GemLottery");
        Settle();
        Faults.Http("FeedAction.gemLotteryView", new Fault.ErrorCode("msg_code_4"));
        Tap(UICelebration.Screen, "TurnBtn");
        WaitFor(static () => UIMgr.instance.IsUIActive("SpecialRewardUI"));
    }
}
