using System.Globalization;
using Movra.Engine.Widgets;
using Movra.Game.Tests.Items;
using Movra.Server;

namespace Movra.Game.Tests.Commerce;

/// <summary>
/// Tests prices and goods that change while a confirmation dialog is open. The player must never be charged for
/// anything but what the dialog shows.
/// </summary>
public sealed class PendingPurchaseTests() : ClockTest("""
    {"maincity":{"building_list":{"1":{"build_lv":12},"41":{"build_lv":5},"20":{"build_id":"B19","build_idu":"20","build_lv":12,"start_time":0}}},
     "user_info":{"score":{"D":90000,"M":900000,"W":900000,"S":900000,"R":900000,"I":900000,"G":900000}},
     "techView":{"tech":{"BUILDERS":2,"SCHOLARS":2}}}
    """)
{
    [Theory]
    [InlineData("study", "BuyItemMessageBox", "Text")]
    [InlineData("training", "BuyItemMessageBox", "Text")]
    [InlineData("building", "UpgradeItemTipUI", "NeedDiamond")]
    public void The_price_of_finishing_early_falls_with_time_and_is_0_after_the_end(
        string activity, string dialog, string labelName)
    {
        EnterCity();
        var city = Player.GetZubCityController();
        (Action Start, Func<int> GetEnd, Action OpenDialog) job = activity switch
        {
            "study" => (() => city.StudyTech(3, "BUILDERS", "20", null), () => GetEndTime("20.end_time"), () =>
            {
                UITechnologyTechItem.TryShow("BUILDERS", "20");
                Click(Screen("TechnologyTechItemUI"), "SpeedDiamondBtn");
            }),
            "training" =>
                (() => Train("TrainingBtn"), () => GetEndTime("41.train.time"), () => Train("DiamondTrainingBtn")),
            _ => (() => city.UpgradeBuilding("B5", "41", 0, null),
                () => city.TryGetBuildOnUpgradeQueenData("41")?.GetInt("time") ?? 0, () =>
                {
                    Host.Scenes.Find("City/building/41")!.Need<SceneItem>().OnClick();
                    Click(Screen(UICityMenu.Screen).Object.GetComponentsInChildren<Label>(includeInactive: false)
                        .Single(static entry => entry.Text == Localization.Get("menu_finish_now")).Object.Parent!);
                }),
        };
        StartAndOpenDialog();
        var firstPrice = GetShownPrice();
        SkipTime((job.GetEnd() - Now) / 2);
        var price = GetShownPrice();
        Assert.InRange(price, 1, firstPrice - 1);
        var oldDiamonds = GetOwnedCount("D");
        Click(Screen(dialog), "btn");
        WaitFor(() => GetOwnedCount("D") < oldDiamonds);
        Assert.Equal(price, oldDiamonds - GetOwnedCount("D"));

        StartAndOpenDialog();
        var oldValues = (GetOwnedCount("D"), GetOwnedCount("W"), Store.GetInt("techView.tech.BUILDERS"));
        Faults.AddHttpFault(null, new Fault.Closed(), times: 3);
        Click(Screen(dialog), "btn");
        WaitFor(static () => IsOpen("CommonTipUI"));
        Clock.Advance(job.GetEnd() - Now);
        Click(Screen("CommonTipUI"), "Close");
        WaitFor(static () => !IsOpen("CommonTipUI") && !GlobalManager.requestMgr.isBusy);
        Assert.Equal(oldValues, (GetOwnedCount("D"), GetOwnedCount("W"), Store.GetInt("techView.tech.BUILDERS")));

        StartAndOpenDialog();
        oldDiamonds = GetOwnedCount("D");
        SkipTime(job.GetEnd() - Now);
        WaitFor(() => !IsOpen(dialog));
        Assert.Equal(oldDiamonds, GetOwnedCount("D"));

        void Train(string button)
        {
            UITrainingSoldier.Show("41");
            Click(Screen("TrainingSoldierUI"), button);
        }

        int GetEndTime(string member) => Store.GetInt("maincity.building_list." + member);

        int GetShownPrice() => int.Parse(Screen(dialog).xSubObject("btn").GetWidget<Label>(labelName).Text,
            NumberStyles.Number, CultureInfo.InvariantCulture);

        void StartAndOpenDialog()
        {
            job.Start();
            WaitFor(() => job.GetEnd() > Now);
            job.OpenDialog();
        }
    }

    [Theory]
    [InlineData("MythShop", "MythShopInfo/Wares/0/buy_btn")]
    [InlineData("PreferentialShop", "refreshInfo/btn_refresh")]
    public void A_purchase_is_refused_if_the_shops_goods_have_changed(string shop, string button)
    {
        UIMysteryStoreShop.Show(shop);
        // Taps several times, because the first refreshes of a day are free and need no confirmation.
        for (var taps = 0; taps < 6 && !IsOpen("BuyItemMessageBox"); taps++)
            Click(Screen("MysteryStoreShopUI").Object.FindStepwise(button)!);
        Screen("BuyItemMessageBox");
        SkipTime(86400);

        AssertConfirmingCostsNothing();
    }

    [Theory]
    [InlineData("TrainingSoldierUI", "SpeedTrainingBtn")]
    [InlineData("TrapWorkShopUI", "SpeedTrainingBtn")]
    [InlineData("TechnologyTechItemUI", "SpeedDiamondBtn")]
    [InlineData("BarracksBuildingInfoUI", "SpeedDiamondBtn")]
    public void A_purchase_is_refused_if_more_resources_are_missing_than_before(string page, string button)
    {
        EnterCity();
        Action openPage = page switch
        {
            "TrainingSoldierUI" => static () => UITrainingSoldier.Show("41"),
            "TrapWorkShopUI" => static () => UITrapWorkShop.Show("T1", "0", 100),
            "TechnologyTechItemUI" => static () => UITechnologyTechItem.TryShow("BUILDERS", "20"),
            _ => static () => ZubCityController.ShowBuildUpgradePanel("41"),
        };
        openPage();
        Click(Screen(page), button);
        Screen("BuyItemMessageBox");
        InTransaction(static tx =>
        {
            foreach (var resource in (string[])["W", "S", "I", "R", "G"])
                tx.GetPlayer(1).ChangeGoods(resource, -900000);
        });
        WaitFor(() => GetOwnedCount("W") == 0);

        AssertConfirmingCostsNothing();
    }

    /// <summary>
    /// Advances the clocks of client and server, as if the computer had been asleep, and waits until no request is
    /// pending.
    /// </summary>
    private void SkipTime(long seconds)
    {
        Host.Clock.Skip(seconds);
        Clock.Advance(seconds);
        Host.Run(1);
        WaitFor(() => !GlobalManager.requestMgr.isBusy);
    }

    private void AssertConfirmingCostsNothing()
    {
        var oldBalances = (GetOwnedCount("D"), GetOwnedCount("M"));
        AgreeToPrice();
        WaitForMessage("offer_changed");
        Assert.Equal(oldBalances, (GetOwnedCount("D"), GetOwnedCount("M")));
    }
}
