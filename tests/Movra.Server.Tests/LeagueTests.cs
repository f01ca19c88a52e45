namespace Movra.Server.Tests;

public class LeagueTests
{
    private const long Day = 86400;

    [Fact]
    public async Task A_task_scores_once_and_the_stages_are_rewarded_once_on_the_last_day()
    {
        await using var game = await TestGame.Start(startingState: "mid", runningEvent: "LEAGUE");
        var before = await game.CallOk("GroupActivityAction.Info");
        Assert.Equal(before.Long("reward_time"),
            (await game.CallOk("AttackAction.activityCalendar")).At("data.LEAGUE.activityTime")![0].Long("endTime"));
        var firstTaskId = before["taskList"].Members().First().Key;
        var firstTask = TestGame.Table("union_task")[firstTaskId];
        await game.CallOk("GroupActivityAction.getTask", ("taskId", firstTaskId));
        Assert.Equal("msg_impossible_check", await game.CallForCode("GroupActivityAction.completeTask"));

        var lordId = Player.IdOf((await game.GetPlayerData()).Text("lord.uidk"));
        game.InTransaction(tx => tx.GetPlayer(lordId).CountDeed(firstTask.Text("deed"), firstTask.Long("target_num")));
        await game.CallOk("GroupActivityAction.completeTask");
        Assert.Equal("msg_impossible_check", await game.CallForCode("GroupActivityAction.completeTask"));
        Assert.Equal(
            "msg_Task_Refresh", await game.CallForCode("GroupActivityAction.getTask", ("taskId", firstTaskId)));
        Assert.Equal(firstTask.Long("integral"),
            (await game.CallOk("GroupActivityAction.MemberRank")).Long("my_rank.score"));

        Assert.Equal("msg_impossible_check", await Claim("""{"1":"HEXP1"}"""));
        var lastTaskId = before["taskList"].Members().Last().Key;
        var lastTask = TestGame.Table("union_task")[lastTaskId];
        await game.CallOk("GroupActivityAction.getTask", ("taskId", lastTaskId));
        game.InTransaction(tx => tx.GetPlayer(lordId).CountDeed(lastTask.Text("deed"), lastTask.Long("target_num")));
        game.Advance(before.Long("reward_time") - game.Now);
        Assert.Equal(firstTask.Long("integral") + lastTask.Long("integral"),
            (await game.CallOk("GroupActivityAction.MemberRank")).Long("my_rank.score"));
        var ownedBefore = await game.GetNumber("bagView.item_list.HEXP1");
        Assert.Equal("msg_impossible_check", await Claim("""{"1":"HEXP1","8":"HEXP1"}"""));
        Assert.Equal("msg_impossible_check", await Claim("""{"1":"D"}"""));
        Assert.Equal("ok", await Claim("""{"1":"HEXP1"}"""));
        Assert.Equal("msg_impossible_check", await Claim("""{"1":"HEXP1"}"""));
        Assert.Equal(ownedBefore + 3, await game.GetNumber("bagView.item_list.HEXP1"));

        var earnedLevel = (await game.CallOk("GroupActivityAction.Info")).Int("groupNewLevel");
        game.Advance(2 * Day);
        var nextPeriod = await game.CallOk("GroupActivityAction.Info");
        Assert.Equal((earnedLevel, 0), (nextPeriod.Int("groupLevel"), nextPeriod.Int("stage_rewarded")));

        async Task<string> Claim(string chosenRewards) =>
            (await game.Client.Call("GroupActivityAction.getStageReward", ("reward_ids", chosenRewards))).Text("msg");
    }

    [Fact]
    public async Task A_player_without_tasks_left_is_told_whether_he_can_buy_more()
    {
        await using var game = await TestGame.Start(startingState: "mid", runningEvent: "LEAGUE");
        var lordId = Player.IdOf((await game.GetPlayerData()).Text("lord.uidk"));
        var view = await game.CallOk("GroupActivityAction.Info");
        foreach (var (counter, errorCode) in new[]
        {
            ("taken", "union_league_buy_task"), ("bought", "union_league_no_tasks"),
        })
        {
            game.InTransaction(tx =>
            {
                var player = tx.GetPlayer(lordId);
                var leagueData = LeagueFeature.DataOf(player, LeagueEntry.Of(player)!);
                leagueData[counter] = view.Int("remaining_times");
                leagueData["taken"] = view.Int("taskNum") + leagueData.Int("bought");
            });
            Assert.Equal(errorCode, await game.CallForCode(
                "GroupActivityAction.getTask", ("taskId", view["taskList"].Members().First().Key)));
        }
    }

    [Fact]
    public async Task Ranks_of_the_last_period_stay_when_a_rival_alliance_starts_the_next_period()
    {
        await using var game = await TestGame.Start("""{"group":{"gid":"1","status":8}}""", runningEvent: "LEAGUE");
        using var rival = await game.AddPlayer("""{"group":{"gid":"2","status":8}}""");
        game.InTransaction(tx =>
        {
            foreach (var lordId in (long[])[1, 2])
                LeagueEntry.Of(tx.GetPlayer(lordId))!
                    .AddToContribution(tx.GetPlayer(lordId), "score", 100_000 * lordId);
        });

        game.Advance(7 * Day);
        await rival.CallOk("GroupActivityAction.Info");

        Assert.Equal(2,
            game.InTransaction(tx =>
                new LeagueEntry(tx.GetPlayer(1).Alliance!, tx.Calendar.Find(LeagueEntry.Event, 1)!.Value).Rank));
    }

    [Fact]
    public async Task An_alliance_keeps_the_points_of_a_member_who_leaves()
    {
        await using var game = await TestGame.Start("""{"group":{"gid":"1","status":8}}""", runningEvent: "LEAGUE");
        using var ally = await game.AddPlayer("""{"group":{"gid":"1","status":1}}""");
        game.InTransaction(static tx =>
            LeagueEntry.Of(tx.GetPlayer(2))!.AddToContribution(tx.GetPlayer(2), "score", 100_000));
        game.Advance((await game.CallOk("GroupActivityAction.Info")).Long("reward_time") - game.Now);
        var result = await GetResult();

        await ally.CallOk("GroupAction.doQuit");

        Assert.Equal(result, await GetResult());

        async Task<(long, int)> GetResult()
        {
            var view = await game.CallOk("GroupActivityAction.Info");
            return (view.Long("groupScore"), view.Int("groupRank"));
        }
    }

    [Fact]
    public async Task A_member_keeps_his_task_and_rewards_after_a_merger()
    {
        await using var game = await TestGame.Start("""{"group":{"gid":"1","status":1}}""", runningEvent: "LEAGUE");
        var taskId = (await game.CallOk("GroupActivityAction.Info"))["taskList"].Members().First().Key;
        var task = TestGame.Table("union_task")[taskId];
        await game.CallOk("GroupActivityAction.getTask", ("taskId", taskId));
        game.InTransaction(tx =>
        {
            var (lord, otherAlliance) = (tx.GetPlayer(1), Alliance.Find(tx, 2)!);
            LeagueEntry.Of(lord)!.AddToContribution(lord, "score", 100_000);
            tx.GetPlayer(lord.Alliance!.LeaderId).ChangeGoods("D", 500);
            lord.Alliance.Propose(otherAlliance, keepsLeader: false, keepsName: false);
            lord.Alliance.MergeWith(otherAlliance);
            lord.CountDeed(task.Text("deed"), task.Long("target_num"));
        });
        Assert.Equal("msg_impossible_check", await game.CallForCode("GroupActivityAction.abandonTask"));
        await game.CallOk("GroupActivityAction.completeTask");
        Assert.Equal(100_000 + task.Long("integral"),
            (await game.CallOk("GroupActivityAction.MemberRank")).Long("my_rank.score"));
        game.Advance(5 * Day);
        Assert.Equal(1, (await game.CallOk("GroupActivityAction.Info")).Int("groupRank"));
        // He gets the first reward of each stage for which he doesn't choose one.
        await game.CallOk("GroupActivityAction.getStageReward", ("reward_ids", """{"1":"HEXP1"}"""));
        Assert.Equal((3, 4 + 6 + 8 + 10),
            (await game.GetNumber("bagView.item_list.HEXP1"), await game.GetNumber("bagView.item_list.SPD2")));
    }

    [Fact]
    public async Task A_player_moved_to_a_lower_league_by_a_merger_can_use_a_bought_task()
    {
        await using var game = await TestGame.Start(
            """{"group":{"gid":"1","status":1},"user_info":{"score":{"D":500}}}""", runningEvent: "LEAGUE");
        await game.CallOk("GroupActivityAction.Info");
        game.InTransaction(tx => tx.GetPlayer(1).Alliance!.Data.Set("league.level", 4));
        for (var tasksLeft = 8; tasksLeft > 0; tasksLeft--)
            await TakeAndAbandonTask();
        game.InTransaction(tx =>
        {
            var (alliance, otherAlliance) = (tx.GetPlayer(1).Alliance!, Alliance.Find(tx, 2)!);
            tx.GetPlayer(alliance.LeaderId).ChangeGoods("D", 500);
            alliance.Propose(otherAlliance, keepsLeader: false, keepsName: false);
            alliance.MergeWith(otherAlliance);
        });
        Assert.Equal(0, (await game.CallOk("GroupActivityAction.Info")).Int("taskNum"));
        await game.CallOk("GroupActivityAction.addTaskNum");
        await TakeAndAbandonTask();

        async Task TakeAndAbandonTask()
        {
            var offers = (await game.CallOk("GroupActivityAction.Info"))["taskList"].Amounts();
            await game.CallOk("GroupActivityAction.getTask", ("taskId", offers.First(offer => offer.Amount <= game.Now).Id));
            await game.CallOk("GroupActivityAction.abandonTask");
        }
    }
}
