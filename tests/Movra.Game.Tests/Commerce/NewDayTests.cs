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
    /// Runs a client with its own server. The manual clock has to be created first, because the server keeps the clock
    /// that is set when it starts.
    /// </summary>
    private sealed class Session() : ServerTest("""{"maincity":{"building_list":{"1":{"build_lv":10}}}}""")
    {
        protected override bool HasNpcActivity => false;

        public void PlayThroughTheNight(ManualClock clock)
        {
            var player = EnterGame();
            var (properties, lottery) = (player.GetPropController(), player.Need<ZubLotteryController>());
            player.GetZubPropController().InitLoginProperty(properties.m_jsonTree);
            lottery.Lottery(3, _ => lottery.ViewLottery(null));
            WaitFor(() =>
                properties.GetInt("lottery.free_top.time") > 0 && properties.GetInt("lottery.free_one") == 0, 20);
            Assert.False(player.GetFeatureController().CheckFeatureIsUnlock("FLASH_SALE"));

            var vipController = player.Need<VIPController>();
            vipController.ShowSignInRewards();

            clock.Advance(ZubActivityController.SecondsPerDay + 5);

            WaitFor(() =>
                properties.GetInt("lottery.free_one") == 1 && properties.GetInt("user_info.vip_login") == 2, 20);
            Assert.Equal(Request("IndexAction.run").res.GetInt("user_info.vip_score"),
                properties.GetInt("user_info.vip_score"));
            Assert.False(UIMgr.instance.IsUIActive("LoginShowVipUI"));
            vipController.ShowSignInRewards();
            WaitAndClose("LoginShowVipUI");
            Assert.InRange(properties.GetInt("panic_buying.last_time"), ZubActivityController.SecondsPerDay + 6,
                int.MaxValue);

            clock.Advance(ZubActivityController.SecondsPerDay);
            EnterGame().Need<VIPController>().ShowSignInRewards();
            WaitAndClose("LoginShowVipUI");
            WaitAndClose(UIWelfareActivity.Screen);
            EnterGame().Need<VIPController>().ShowSignInRewards();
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
