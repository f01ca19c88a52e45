using Movra.Engine.Widgets;
using Movra.Game.Tests.Items;

namespace Movra.Game.Tests.Commerce;

/// <summary>What a question named is what is bought, however long the player thinks about it.</summary>
public sealed class StandingQuestionTests() : TimedScreenTest("""
    {"maincity":{"building_list":{"1":{"build_lv":12},"41":{"build_lv":5},"20":{"build_id":"B19","build_idu":"20","build_lv":12,"start_time":0}}},
     "user_info":{"score":{"D":90000,"M":900000,"W":900000,"S":900000,"R":900000,"I":900000,"G":900000}},
     "techView":{"tech":{"BUILDERS":3,"SCHOLARS":2}}}
    """)
{
    [Fact]
    public void Diamonds_that_would_end_a_study_buy_no_further_level_once_it_is_over()
    {
        var city = Player.GetZubCityController();
        city.StudyTech(3, "BUILDERS", "20", null);
        WaitFor(() => city.TechOnUpgrade("BUILDERS"));
        UITechnologyTechItem.TryShow("BUILDERS", "20");
        Click(Screen("TechnologyTechItemUI"), "SpeedDiamondBtn");
        Screen("BuyItemMessageBox");
        Sleep(Store.GetInt("maincity.building_list.20.end_time") - Now);

        AssertNothingIsPaid();
        Assert.Equal(4, Ask("IndexAction.run").res.GetInt("techView.tech.BUILDERS"));
    }

    [Fact]
    public void A_shop_that_has_new_goods_by_now_sells_none_of_them_in_place_of_the_old()
    {
        UIMysteryStoreShop.Show("MythShop");
        var shop = Screen("MysteryStoreShopUI");
        Click(shop.xSubObject("MythShopInfo").GetWidget<XList>("Wares")[0].Object.Need("buy_btn"));
        Screen("BuyItemMessageBox");
        Sleep(86400);

        AssertNothingIsPaid();
    }

    [Theory]
    [InlineData("TrainingSoldierUI", "SpeedTrainingBtn")]
    [InlineData("TrapWorkShopUI", "SpeedTrainingBtn")]
    [InlineData("TechnologyTechItemUI", "SpeedDiamondBtn")]
    [InlineData("BarracksBuildingInfoUI", "SpeedDiamondBtn")]
    public void Goods_that_were_robbed_meanwhile_are_not_paid_for_at_the_old_word(string page, string button)
    {
        EnterCity();
        Action open = page switch
        {
            "TrainingSoldierUI" => static () => UITrainingSoldier.Show("41"),
            "TrapWorkShopUI" => static () => UITrapWorkShop.Show("T1", "0", 100),
            "TechnologyTechItemUI" => static () => UITechnologyTechItem.TryShow("BUILDERS", "20"),
            _ => static () => ZubCityController.ShowBuildUpgradePanel("41"),
        };
        open();
        Click(Screen(page), button);
        Screen("BuyItemMessageBox");
        InTurn(static turn =>
        {
            foreach (var good in (string[])["W", "S", "I", "R", "G"])
                turn.PlayerOf(1).Change(good, -900000);
        });
        WaitFor(() => Owned("W") == 0);

        AssertNothingIsPaid();
    }

    [Fact]
    public void Who_gives_up_an_answer_sees_what_the_next_time_costs()
    {
        EnterCity();
        ZubCityController.ShowBuildUpgradePanel("41");
        var page = Screen("BarracksBuildingInfoUI");
        GiveUpAnswer(() =>
        {
            Click(page, "SpeedDiamondBtn");
            AgreeToPrice();
        });

        Click(Screen("BarracksBuildingInfoUI"), "SpeedDiamondBtn");
        var price = Screen("BuyItemMessageBox").xSubObject("btn").Need("Text").Need<Label>().Text;
        var before = Owned("D");
        AgreeToPrice();
        WaitFor(() => Owned("D") < before);
        Assert.Equal(price, $"{before - Owned("D"):N0}");
    }

    private void EnterCity()
    {
        Game.GotoState("City");
        WaitFor(() => Game.currentState is CtoCityState { isStartOK: true });
    }

    /// <summary>As when the machine has slept.</summary>
    private void Sleep(long seconds)
    {
        Host.Clock.Skip(seconds);
        Clock.Add(seconds);
        Host.Run(1);
        WaitFor(() => !GlobalManager.requestMgr.isBusy);
    }

    private void AssertNothingIsPaid()
    {
        var before = (Owned("D"), Owned("M"));
        AgreeToPrice();
        WaitForMessage("offer_changed");
        Assert.Equal(before, (Owned("D"), Owned("M")));
    }
}
