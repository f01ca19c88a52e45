/*
 * Raises a hero's star through the client and checks that a growth task and a seven-day task
 * accept the result from the server's records.
 */
using Movra.Game.Tests.Items;
using Movra.Server;

namespace Movra.Game.Tests.Heroes;

public sealed class StarTaskTests() : ClockTest("""{"bagView":{"item_list":{"H21S":99}}}""", "mid")
{
    [Fact]
    public void Tasks_count_the_stars_that_a_hero_had_before_his_new_quality()
    {
        InTransaction(static tx =>
        {
            var lord = tx.GetPlayer(1);
            foreach (var hero in lord.Heroes)
                (hero.Record["quality"], hero.Record["star"]) = (hero.Id == "H21" ? 2 : 1, 1);
            GrowthTasks.CurrentTasks(lord)["GD_205"] = 1;
        });
        // Five days after the first day is day 6, the date that the path and the request below
        // use.
        Clock.Advance(5 * Calendar.SecondsPerDay);
        var player = EnterGame();
        player.GetHeroController().LvUpStar("H21", null);
        WaitFor(static () => !GlobalManager.requestMgr.isBusy);
        Assert.Equal(2, player.GetHeroController().GetHeroStar("H21"));

        Assert.Contains(player.GetTaskController().GetAllCanFinishedGrowTasks(), static task => task.m_id == "GD_205");
        Assert.Equal("ok", Request("TaskAction.getTaskRewardH5", "id", "GD_205").error);
        // The hero shows only 2 stars, but his quality of 2 implies the stars before it, so
        // Hero.MaxStar is counted.
        Assert.Equal(Hero.MaxStar, player.GetPropController().GetInt("sevenTaskView1.task_info.6.8"));
        Assert.Equal("ok", Request("SevenTaskAction.getSevenTask", "flag", 1, "date", 6, "id", 8).error);
    }
}
