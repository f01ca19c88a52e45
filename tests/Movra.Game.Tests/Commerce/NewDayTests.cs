using Movra.Game.Tests.Core;

namespace Movra.Game.Tests.Commerce;

public class NewDayTests
{
    [Fact]
    public void A_running_client_gets_the_vip_points_flash_sale_and_free_draw_of_a_new_day()
    {
        using var clock = new ManualClock();
        using var session = new Session();
        session.PlayThroughTheNight(clock);
    }

    /// <summary>
    /// A client with its own server. Create the manual clock first, because the server keeps the clock that is set when
    /// it starts.
    /// </summary>
    private sealed class Session() : ServerTest("""{"maincity":{"building_list":{"1":{"build_lv":10}}}}""")
    {
        protected override bool HasNpcActivity => false;

        public void PlayThroughTheNight(ManualClock clock)
        {
            var player = EnterGame();
            var (store, lottery) = (player.GetPropController(), player.Need<ZubLotteryController>());
            player.GetZubPropController().InitLoginProperty(store.m_jsonTree);
            lottery.Lottery(3, _ => lottery.ViewLottery(null));
            WaitFor(() => store.GetInt("lottery.free_top.time") > 0 && store.GetInt("lottery.free_one") == 0, 20);
            Assert.False(player.GetFeatureController().CheckFeatureIsUnlock("FLASH_SALE"));

            var vip = player.Need<VIPController>();
            vip.GreetPlayer();

            clock.Advance(ZubActivityController.SecondsPerDay + 5);

            WaitFor(() => store.GetInt("lottery.free_one") == 1 && store.GetInt("user_info.vip_login") == 2, 20);
            Assert.Equal(Request("IndexAction.run").res.GetInt("user_info.vip_score"),
                store.GetInt("user_info.vip_score"));
            Assert.False(UIMgr.instance.IsUIActive("LoginShowVipUI"));
            vip.GreetPlayer();
            WaitAndClose("LoginShowVipUI");
            Assert.InRange(store.GetInt("panic_buying.last_time"), ZubActivityController.SecondsPerDay + 6,
                int.MaxValue);

            clock.Advance(ZubActivityController.SecondsPerDay);
            EnterGame().Need<VIPController>().GreetPlayer();
            WaitAndClose("LoginShowVipUI");
            WaitAndClose(UIWelfareActivity.Screen);
            EnterGame().Need<VIPController>().GreetPlayer();
            WaitAndClose(UIWelfareActivity.Screen);

            void WaitAndClose(string popup)
            {
                WaitFor(() => UIMgr.instance.IsUIActive(popup), 20);
                Host.Run(0.3f);
                UIMgr.instance.CloseUI(popup);
            }
        }
    }
}
