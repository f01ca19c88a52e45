/*
 * Prepares rewards through configuration files, a replaced server reply and starting data, then
 * checks what the client counts or receives. The configuration must be added before EnterGame, so
 * that the client starts with it.
 */
using System.Text.Json.Nodes;
using Movra.Engine.Widgets;
using Movra.Server;

namespace Movra.Game.Tests.City;

/// <summary>Tests the tasks of a seven-day event on its second day, and claiming a compensation.</summary>
public sealed class RewardTests() : ServerTest("""{"compensate_reward_fn":1,"compensate_reward":{"SPD4":2}}""")
{
    [Fact]
    public void Training_counts_for_the_tasks_that_are_open_today()
    {
        Files.Add("config/f_funtion_unlock_h5.json", """{"SEVENDAY":{"need_build":"B1","build_lv":1}}""");
        // On the second day, "over" has ended after 86400 seconds, "long" still runs, "boat" has
        // another task type, and "later" belongs to day 3.
        Files.Add("config/payment_sevenday_task.json", """
            {"1":{"over":{"task_type":35,"duration_time":86400},"long":{"task_type":35,"duration_time":172800}},
             "2":{"boat":{"task_type":102,"duration_time":86400}},"3":{"later":{"task_type":35,"duration_time":86400}}}
            """);
        // Replaces the server's reply, so the progress starts from known numbers.
        Faults.AddHttpFault("SevenTaskAction.sevenTaskView", new Fault.ErrorCode("ok", JsonNode.Parse("""
            {"close_time":650000,"task_info":{"1":{"over":0,"long":5},"2":{"boat":0},"3":{"later":0}}}
            """)!.AsObject()));
        var city = EnterGame().GetZubCityController();
        WaitFor(() => city.ZubCfg.GetInt("sevenTaskView1.task_info.1.long") == 5);
        city.TrainSoldierBuilding("S1", "41", 10, 120, ZubCityController.TrainSoldierType.Normal, null);
        WaitFor(() => city.IsSoldierTraining("41", true));
        // Only "long" grows, from 5 to 15, by the ten soldiers trained.
        Assert.Equal([0, 15, 0, 0],
            ((string[])["1.over", "1.long", "2.boat",
                "3.later"]).Select(task => city.ZubCfg.GetInt("sevenTaskView1.task_info." + task)));
    }

    [Fact]
    public void A_compensation_can_be_claimed_only_once()
    {
        var player = EnterGame();
        UICompensation.Show(UICompensation.CompensationType.carriage, "word_getProps", "Maincity_1_80",
            "s_word_receive", null);
        WaitFor(() => UIMgr.instance.GetUI("CompensationUI")?.Need<XUI>().IsInitOver() == true);
        PointerEvents.Current.ClickOn(UIMgr.instance.GetUI("CompensationUI")!.Need("Get"));
        WaitFor(() => !player.Need<CompensationController>().isHaveCompensation);
        // Sends the claim again without the screen, so the server itself must refuse it. The count
        // of 2 then shows that the reward came once.
        Assert.NotEqual("ok", Request("FeedAction.getCompensateReward").error);
        Assert.Equal(2, player.GetZubItemController().GetItemCount("SPD4"));
    }
}
