namespace Movra.Server.Tests;

public sealed class EventTests
{
    [Fact]
    public async Task Every_event_of_a_fortnight_opens_and_pays_once()
    {
        await using var game = await TestGame.Start(stage: "mid");
        var paid = new SortedSet<string>();
        for (var day = 1; day <= 14; day++)
        {
            var calendar = (await game.Ok("AttackAction.activityCalendar"))["data"];
            game.InTurn(turn =>
            {
                var player = turn.PlayerOf(1);
                foreach (var (deed, amount) in (ValueTuple<string, int>[])[
                    (Deed.Build, 5), (Deed.Gather, 100_000), (Deed.Train, 1500), (Deed.Draw, 1), (Deed.Hunt, 15), (Deed.LoverSearch, 1),
                    (Deed.LoverVisit, 1), (Deed.LoverGame, 1), (Deed.SpeedUp, 1800), (Deed.Recharge, 100)])
                    player.Did(deed, amount);
            });
            foreach (var (key, _) in calendar.Members().Where(entry => entry.Value!["activityTime"]![0].Int("status") == 1))
                if (paid.Add(key))
                    await TakeFrom(key);
            var flag = day > 7 ? 2 : 1;
            await Once("SevenTaskAction.getSevenTask", ("flag", flag), ("date", day), ("id", 5));
            Assert.NotEqual("ok", await game.Refused("SevenTaskAction.getSevenTask", ("flag", flag), ("date", day + 1), ("id", 1)));
            if (day <= 7)
                await Once("FeedAction.getNoobReward", ("index", day));
            if (day == 3)
                await Once("FeedAction.gemLotteryDraw");
            if (day == 4)
                await Once("FeedAction.getThemeReward", ("type", 5), ("index", 1));
            if (day % 7 == 0)
            {
                await Once("SevenTaskAction.openBox", ("flag", flag), ("index", 1));
                await Once("FeedAction.getAccuLoginReward", ("index", flag));
            }
            await game.Ok("FeedAction.divineLottery");
            await game.Ok("FeedAction.divineAbort");
            await ComeBack(game, 1);
        }
        Assert.Equal(Listed(), paid);

        SortedSet<string> Listed() => game.InTurn(turn => new SortedSet<string>(turn.Tables["activity_calendar"].Select(row => row.Key)));

        long Owned(string item) => game.InTurn(turn => turn.PlayerOf(1).Owned(item));

        async Task Once(string action, params (string, object)[] fields)
        {
            await game.Ok(action, fields);
            Assert.NotEqual("ok", await game.Refused(action, fields));
        }

        async Task TakeFrom(string key)
        {
            switch (key)
            {
                case "BITEFIGHT":
                    await game.Ok("ItemAction.composeItem", ("item_id", "LURE"), ("item_num", 1));
                    await Once("WorldwarAction.callActivityLair", ("item_id", "LURE"));
                    break;
                case "PUZZLE":
                    await Once("MiniGameAction.play", ("tp", 1), ("st", 1));
                    break;
                case "INDIAN_ARROWHEADS":
                    await game.Ok("ShopAction.buy", ("item_id", "HOE"), ("item_num", 1));
                    var dig = await game.Ok("TreasureAction.digTreasure", ("id", "HOE"), ("num", 1));
                    Assert.Equal(5, dig["lastIconIdAry"]!.AsArray().Count);
                    break;
                case "LEAGUE":
                    // It is for members of an alliance, and has a test of its own.
                    break;
                case "EXPEDITION":
                    Assert.Equal(1500, (await game.Ok("TaskAction.expeditionActivityView")).Int("score"));
                    Assert.True((await game.Ok("RankingAction.expeditionActRankView"))["rank_list"]!.AsArray().Count > 10);
                    Assert.Equal(2, PaidStages(key));
                    break;
                case "PERSONAL_ACTIVITY":
                    Assert.Equal(2500, (await game.Ok("TaskAction.personActivityView")).Int("scores"));
                    Assert.Equal(1, PaidStages(key));
                    break;
                default:
                    if (key == "daily_activity_10")
                        await game.Ok("FeedAction.luckyWheelLottery", ("num", 1));
                    var coins = Owned("AC");
                    await Once("FeedAction.getDailyReward", ("activityId", key.Split('_')[2]), ("index", 1));
                    Assert.Equal(coins + 10, Owned("AC"));
                    break;
            }
        }

        int PaidStages(string key) => game.InTurn(turn => turn.PlayerOf(1).Own.Int($"events.{key}.paid"));
    }

    [Fact]
    public async Task Games_refuse_moves_out_of_turn_and_end_a_day_after_the_tasks()
    {
        await using var game = await TestGame.Start(stage: "mid");
        foreach (var (action, field, value) in (ValueTuple<string, string, object>[])[
            ("PairMatchAction.openCard", "index", 0), ("PairMatchAction.start", "", 0),
            ("PairMatchAction.selectChallenger", "targetObj", "H1"), ("LuckyDiceAction.getLuckyDiceReward", "", 0),
            ("LuckyDiceAction.giveUpReward", "", 0), ("LuckyDiceAction.giveUpLuckyDice", "", 0),
            ("ActivityAction.diceWalk", "type", 2), ("ActivityAction.diceReward", "id", 1), ("ActivityAction.puzzleUnlock", "id", 1),
            ("ActivityAction.puzzlePlay", "id", 1), ("ActivityAction.puzzleVerify", "id", 1), ("FeedAction.getJiemiReward", "index", 5),
            ("TreasureAction.digTreasure", "id", "HOE")])
            Assert.NotEqual("ok", await game.Refused(action, (field, value), ("num", 1)));
        await game.Ok("ActivityAction.diceWalk", ("type", 1));
        Assert.NotEqual("ok", await game.Refused("ActivityAction.diceWalk", ("type", 1)));

        await ComeBack(game, 10);
        await game.Ok("FeedAction.getThemeReward", ("type", 6), ("index", 1));
        await game.Ok("ActivityAction.diceWalk", ("type", 1));
        Assert.Equal("msg_event_end", await game.Refused("ActivityAction.puzzleUnlock", ("id", 1)));
        await ComeBack(game, 1);
        Assert.Equal("msg_event_end", await game.Refused("FeedAction.themeShopping", ("type", 10), ("index", 1), ("num", 1)));
    }

    [Theory]
    [InlineData(6, 500)]
    [InlineData(7, 575)]
    public async Task Savings_bring_interest_only_when_their_time_is_over(int days, int payout)
    {
        await using var game = await TestGame.Start();
        Assert.NotEqual("ok", await game.Refused("FeedAction.buyFund", ("id", 3), ("principal", 500)));
        await game.Ok("FeedAction.buyFund", ("id", 2), ("principal", 500));
        Assert.NotEqual("ok", await game.Refused("FeedAction.buyFund", ("id", 1), ("principal", 100)));
        await ComeBack(game, days);
        var before = await game.Number("user_info.score.D");
        await game.Ok("FeedAction.getFundReward");
        Assert.Equal(before + payout, await game.Number("user_info.score.D"));
        Assert.NotEqual("ok", await game.Refused("FeedAction.getFundReward"));
    }

    [Fact]
    public async Task Month_card_pays_once_a_day_for_thirty_days()
    {
        await using var game = await TestGame.Start();
        game.InTurn(turn => turn.PlayerOf(1).Did(Deed.Recharge, 500, "1001"));
        foreach (var (days, isDue) in (ValueTuple<int, bool>[])[(0, false), (1, true), (0, false), (28, true), (1, false)])
        {
            await ComeBack(game, days);
            var reply = await game.Client.Call("FeedAction.getAccumulateReward", ("type", 5), ("pay_id", "1001"));
            Assert.Equal(isDue, reply.At("info.item_list") != null);
        }
    }

    private static async Task ComeBack(TestGame game, int days)
    {
        game.Wait(days * Calendar.Day);
        await game.Client.LogIn("device-1");
    }
}
