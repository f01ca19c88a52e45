/*
 * Compares prices computed by the client with what the server takes from the player's diamonds.
 * One test checks the division by a fractional price, and the other upgrades the barracks
 * repeatedly, reading the price from the open screen before paying it. Wood and stock are kept low
 * on purpose in the starting data, so the price covers missing resources as well as time.
 */
namespace Movra.Game.Tests.City;

/// <summary>
/// Checks that the server charges the prices that the upgrade screen shows, even if buffs make them fractional.
/// </summary>
public sealed class UpgradePriceTests() : ServerTest("""
    {"user_info":{"score":{"D":900000,"W":777,"S":0,"R":12345}},"login_buff":{"spd_build_res":{"add":0.9,"end_time":2000000000}},
     "time_buff":{"10_spd_build":[{"add":0.13,"endTime":2000000000}],"10_spd_build_res":[{"add":0.07,"endTime":2000000000}]},
     "maincity":{"building_list":{"1":{"build_lv":30}}}}
    """)
{
    private const string BarracksScreen = "BarracksBuildingInfoUI";

    /// <summary>
    /// 777 / 15.38 is 50.5, so 50 are affordable. Rounding the price first would give 48 (at 16) or
    /// 51 (at 15).
    /// </summary>
    [Fact]
    public void The_affordable_number_is_correct_for_a_fractional_price() =>
        Assert.Equal(50, EnterGame().GetZubCityController().GetNumBySelfRes(JsonTree.Create("W", 15.38f), 1000));

    [Fact]
    public void The_price_in_diamonds_for_time_and_missing_resources_is_exact()
    {
        var city = EnterGame().GetZubCityController();
        Game.GotoState("City");
        WaitFor(() => Game.currentState is CtoCityState { isStartOK: true });
        for (var level = 2; level <= 16; level++)
        {
            ZubCityController.ShowBuildUpgradePanel("41");
            // The price is filled in while the screen initializes, so being active is not enough.
            WaitFor(() => UIMgr.instance.IsUIActive(BarracksScreen)
                && UIMgr.instance.GetUI(BarracksScreen)!.Need<XUI>().IsInitOver());
            // Computed before paying, since both the balance and the price change with the
            // upgrade.
            var expectedDiamonds = city.SelfRes.GetInt("D")
                - UIMgr.instance.GetUI(BarracksScreen)!.Need<XBuildingPublicInfo>().Upgrade_need_diamond;
            UIMgr.instance.CloseUI(BarracksScreen);
            city.BuildingDiamondBuild("41", 0, null);
            // No callback is passed, so the new level is the sign that the purchase is complete.
            WaitFor(() => city.GetBuildLvByIdu("41") == level && !UIMgr.instance.IsUIActive(BarracksScreen));
            // The level is in both tuples just so that a failure shows where it happened.
            Assert.Equal((level, expectedDiamonds), (level, city.SelfRes.GetInt("D")));
        }
    }
}
