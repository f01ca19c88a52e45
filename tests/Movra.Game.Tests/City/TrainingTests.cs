/*
 * Drives the city controller directly, without screens, in a game whose starting player is the
 * JSON passed to the base class. Two tests go through SendAndWait or a callback to reach the
 * result of a request, while the third feeds soldier lists straight into the controller and reads
 * the static list of squares. AssertCounts compares the client's own arithmetic with the numbers
 * after a reload. Steps in a test build on each other's stock, so changing one amount shifts the
 * later expectations.
 */
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.City;

/// <summary>Tests the training of soldiers, and compares the client's numbers of soldiers with the server's.</summary>
public sealed class TrainingTests() : ServerTest("""
    {"user_info":{"score":{"D":100000,"W":900000,"R":900000,"S":900000,"I":900000,"G":900000}},
     "maincity":{"building_list":{"41":{"build_lv":8}}},"bagView":{"item_list":{"SPDT1":5,"SPDT3":2}},
     "soldier_list":{"S1":{"soldier_id":"S1","sum":50,"curnum":50,"hurt":0}}}
    """)
{
    /// <summary>
    /// Matches the key of the level 8 building in the starting data.
    /// </summary>
    private const string BarracksSlot = "41";

    [Fact]
    public void Soldiers_are_trained_promoted_and_dismissed()
    {
        var city = EnterGame().GetZubCityController();
        var initialCount = city.GetSoldierCurNum("S1");

        SendAndWait(onReply =>
            city.TrainSoldierBuilding("S1", BarracksSlot, 20, 240, ZubCityController.TrainSoldierType.Normal, onReply));
        Assert.Equal((true, 240),
            (city.IsSoldierTraining(BarracksSlot, false),
                city.GetBuildingTrainData(BarracksSlot)!.GetInt("total_time")));
        var endTime = city.GetBuildingTrainData(BarracksSlot)!.GetInt("time");
        // Moves the end of training forward on the client alone. The two calls below then differ:
        // nothing is in progress, but something waits to be collected.
        city.SetTrainingEndTimeData(1, BarracksSlot);
        Assert.Equal((false, true),
            (city.IsSoldierTraining(BarracksSlot, false), city.IsSoldierTraining(BarracksSlot, true)));
        // The server still counts the full 240 seconds, so it refuses to hand over the soldiers,
        // and the client must put back the true end time.
        Assert.Equal("msg_code_412",
            SendAndWait(onReply => city.TrainSoldierBuildingEnd(0, BarracksSlot, onReply)).GetString("error"));
        Assert.Equal(endTime, city.GetBuildingTrainData(BarracksSlot)!.GetInt("time"));
        SendAndWait(onReply => city.AccelTrainSoldier("SPDT1", 1, BarracksSlot, 13, onReply));
        // The item may be long enough to finish the training, in which case there is no end time
        // left to compare.
        if (city.IsSoldierTraining(BarracksSlot, false))
            Assert.True(city.GetBuildingTrainData(BarracksSlot)!.GetInt("time") < endTime);
        SendAndWait(onReply => city.TrainSoldierBuildingEnd(1, BarracksSlot, onReply));
        SendAndWait(onReply => city.TrainSoldierBuilding("S1", BarracksSlot, 5, 0,
            ZubCityController.TrainSoldierType.UseDiamond, onReply));
        // 20 soldiers from the accelerated training plus 5 bought with diamonds make 25.
        AssertCounts(city, initialCount + 25, 0);

        // Promotion takes the 10 recruits away at the start (25 - 10 = 15), while the S6 appear
        // when it is finished.
        SendAndWait(onReply => city.UpgradeSoldier(0, "S1", "S6", 10, BarracksSlot, onReply));
        AssertCounts(city, initialCount + 15, 0);
        Assert.True(city.IsSoldierUpgrading(BarracksSlot, out _, false));
        SendAndWait(onReply => city.FinishSoldierUp(BarracksSlot, 1, onReply));
        // Mode 1 promotes at once. S1 falls to 15 - 5 = 10 above the start, and S6 is 10 + 5 - 3
        // dismissed = 12.
        SendAndWait(onReply => city.UpgradeSoldier(1, "S1", "S6", 5, BarracksSlot, onReply));
        SendAndWait(onReply => city.DeleteSoldier("S6", 3, 0, onReply));
        AssertCounts(city, initialCount + 10, 12);
    }

    [Fact]
    public void The_player_confirms_the_items_used_for_training_unless_he_has_turned_the_dialog_off()
    {
        var city = EnterGame().GetZubCityController();
        var longItemSeconds = ConfigManager.Row("item", "SPDT3").GetInt("effect.spd_soldier");
        var shortItemSeconds = ConfigManager.Row("item", "SPDT1").GetInt("effect.spd_soldier");
        // Negative numbers are items taken from the bag, the long ones first.
        Assert.Equal([("SPDT3", -2), ("SPDT1", -1)], PlanItems(longItemSeconds * 2 + shortItemSeconds));
        // The bag holds 2 long and 5 short items, so a longer time uses up both kinds and no more.
        Assert.Equal([("SPDT3", -2), ("SPDT1", -5)], PlanItems(longItemSeconds * 20));
        // One long item overshoots by two short ones, which come back as a positive number.
        Assert.Equal([("SPDT3", -1), ("SPDT1", 2)], PlanItems(longItemSeconds - shortItemSeconds * 2));

        var confirmationCount = 0;
        city.CheckShowUseTrainSpeedUpItemTip(longItemSeconds, _ => confirmationCount++);
        Host.Run(1);
        var screen = UIMgr.instance.GetUI("UseTrainSpeedUpItemUI")!.Need<UIUseTrainSpeedUpItem>();
        // Ticking the box before confirming is what lets the second call run its callback
        // immediately, without a dialog.
        screen.xWidget<Toggle>("checkbox_bg").Value = true;
        Assert.Contains("-1", screen.xLabel("SubPanel/Items/0/AddOrSubNum").Text);
        Assert.Equal(0, confirmationCount);
        PointerEvents.Current.ClickOn(screen.xSubObject("YesBtn"));
        city.CheckShowUseTrainSpeedUpItemTip(longItemSeconds, _ => confirmationCount++);
        Assert.Equal(2, confirmationCount);

        IEnumerable<(string, int)> PlanItems(int seconds) =>
            city.CheckTrainItems(seconds)!.Select(item => (item.GetString("id"), item.GetInt("num")));
    }

    [Fact]
    public void Soldiers_at_home_stand_in_squares_the_strongest_class_first()
    {
        var city = EnterGame().GetZubCityController();
        // S3 has no curnum and so adds no square, whatever its sum. The expected squares fit one
        // figure per started hundred: 950 infantry (S1 and S6) give 9 + 1, and the 100 of S2 give
        // 1.
        city.SetSoliderList(JsonTree.Parse(
            """{"S2":{"sum":900,"curnum":100},"S1":{"curnum":200},"S6":{"curnum":750},"S3":{"sum":9}}""")!);
        Assert.Equal([new(SoldierType.infantry, 9), new(SoldierType.infantry, 1), new(SoldierType.archer, 1)],
            ZubCityController.soldierSquares);
        // 20000 soldiers would fill more than 12 squares at that rate, so this checks the upper
        // limit of the list.
        city.SetSoliderList(JsonTree.Parse("""{"S3":{"curnum":20000}}""")!);
        Assert.Equal(Enumerable.Repeat(new SoldierSquareData(SoldierType.cavalry, 9), 12),
            ZubCityController.soldierSquares);
    }

    private void AssertCounts(ZubCityController city, int recruits, int promoted)
    {
        // Checks the client's own bookkeeping first, because the reload that follows replaces it
        // with the server's numbers.
        Assert.Equal((recruits, promoted), (city.GetSoliderCount("S1"), city.GetUpgradeSoliderCount("S6")));
        SendAndWait(city.GetUserSoldider);
        Assert.Equal((recruits, promoted), (city.GetSoliderCount("S1"), city.GetUpgradeSoliderCount("S6")));
    }

    /// <summary>
    /// Returns the reply, including one that carries an error, so callers can inspect it. A null
    /// reply would count as no reply yet.
    /// </summary>
    private JsonTree SendAndWait(Action<UIEventCallback> request)
    {
        JsonTree? result = null;
        request(reply => result = reply);
        WaitFor(() => result is not null);
        return result!;
    }
}
