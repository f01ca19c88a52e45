using System.Security.Cryptography;
using System.Text;
using System.Text.Json.Nodes;
using No = Shell.Pb3.Proto.Types.No;

namespace Movra.Server.Tests;

public sealed class EventTests
{
    private static readonly string[] s_battleEvents =
        ["LEAGUE", "ANCIENT", "CROSS_WAR", "REBEL", "WORLD_BOSS", "CROSS_ARENA", "ANCIENT_ARENA"];

    [Fact]
    public async Task Old_leaderboards_are_deleted()
    {
        await using var game = await TestGame.Start();
        Assert.Equal(["WEEK#6", "WEEK#15"], game.InTransaction(static tx =>
        {
            for (var period = 1; period <= 15; period++)
                Rankings.GetBoard(tx, "games", $"WEEK#{period}", 100);
            var kept = tx.Sql.Column<string>(
                "SELECT DISTINCT period FROM scores WHERE board = 'games' ORDER BY rowid");
            return new[] { kept[0], kept[^1] };
        }));
    }

    [Theory]
    [InlineData("PERSONAL_ACTIVITY", "personRankView")]
    [InlineData("EXPEDITION", "expeditionActRankView")]
    [InlineData("daily_activity_3", "dailyActivityView")]
    [InlineData(KingdomActivities.Event, "kingdomActivityView")]
    public async Task Rivals_score_until_the_event_ends(string runningEvent, string ranking)
    {
        await using var game = await TestGame.Start(startingState: "mid", runningEvent: runningEvent);
        var firstScore = await GetBestScore();
        game.Advance(game.InTransaction(tx => tx.Calendar.Running(runningEvent)!.Value.End) - 1 - game.Now);
        Assert.InRange(firstScore, 1, await GetBestScore() / 2);

        async Task<int> GetBestScore() =>
            (await game.CallOk("RankingAction." + ranking, ("activityId", 3)))["rank_list"]![0].Int("score");
    }

    [Fact]
    public async Task A_reply_contains_the_new_progress_of_goals()
    {
        await using var game = await TestGame.Start("""{"bagView":{"item_list":{"LEXP3":50}}}""");
        var reply = await game.CallOk("ItemAction.useAllItem", ("itemId", "LEXP3"), ("itemNum", 50));
        Assert.InRange(reply.Int("lord_lv"), 2, 60);
        Assert.Equal(reply.Int("lord_lv"), (int)reply["counts"]!["sevenTaskView1.task_info.1.2"]!);
    }

    [Fact]
    public async Task Every_event_of_a_fortnight_opens_and_rewards_the_player_once()
    {
        await using var game = await TestGame.Start(startingState: "mid");
        var (playedEvents, soulStones) = (new SortedSet<string>(), 0L);
        for (var day = 1; day <= 14; day++)
        {
            var calendar = (await game.CallOk("AttackAction.activityCalendar"))["data"];
            game.InTransaction(tx =>
            {
                var player = tx.GetPlayer(1);
                foreach (var (deed, amount) in (ValueTuple<string, int>[])[
                    (Deed.Build, 5), (Deed.Gather, 100_000), (Deed.Train, 1500), (Deed.Draw, 1), (Deed.Hunt, 15),
                    (Deed.LoverSearch, 1),
                    (Deed.LoverVisit, 1), (Deed.LoverGame, 1), (Deed.SpeedUp, 1800), (Deed.Recharge, 100)])
                    player.CountDeed(deed, amount);
            });
            foreach (var (key, _) in calendar.Members()
                .Where(entry => entry.Value!["activityTime"]![0].Int("status") == 1))
                if (playedEvents.Add(key))
                    await PlayEvent(key);
            var week = day > 7 ? 2 : 1;
            await AssertSucceedsOnce("SevenTaskAction.getSevenTask", ("flag", week), ("date", day), ("id", 5));
            Assert.NotEqual(
                "ok", await game
                    .CallForCode("SevenTaskAction.getSevenTask", ("flag", week), ("date", day + 1), ("id", 1)));
            if (day <= 7)
                await AssertSucceedsOnce("FeedAction.getNoobReward", ("index", day));
            if (day == 3)
                await AssertSucceedsOnce("FeedAction.gemLotteryDraw");
            if (day == 4)
                await PlayTheme(game);
            if (day == 10)
                soulStones = CountOwned(game, "H7S");
            if (day % 7 == 0)
            {
                await AssertSucceedsOnce("SevenTaskAction.openBox", ("flag", week), ("index", 1));
                await AssertSucceedsOnce("FeedAction.getAccuLoginReward", ("index", week));
            }
            await game.CallOk("FeedAction.divineLottery");
            await game.CallOk("FeedAction.divineAbort");
            await LogInAfterDays(game, 1);
        }
        Assert.Equal(GetCalendarEvents(), playedEvents);
        Assert.Subset(playedEvents, new SortedSet<string>(s_battleEvents));
        // The player had solved the jigsaw faster than anybody else, so he got soul stones when the theme event ended.
        Assert.True(CountOwned(game, "H7S") >= soulStones + 5);
        await AssertRewarded(game, "FeedAction.getJiemiReward", "index=1");
        Assert.Equal("msg_code_712", await game.CallForCode("FeedAction.getJiemiReward", ("index", 1)));

        SortedSet<string> GetCalendarEvents() =>
            game.InTransaction(tx => new SortedSet<string>(tx.Tables["activity_calendar"].Select(row => row.Key)));

        async Task AssertSucceedsOnce(string action, params (string, object)[] fields)
        {
            await game.CallOk(action, fields);
            Assert.NotEqual("ok", await game.CallForCode(action, fields));
        }

        async Task PlayEvent(string key)
        {
            switch (key)
            {
                case "BITEFIGHT":
                    await game.CallOk("ItemAction.composeItem", ("item_id", "LURE"), ("item_num", 1));
                    await game.CallOk("ItemAction.composeItem", ("item_id", "LURE2"), ("item_num", 1));
                    await AssertSucceedsOnce("WorldwarAction.callActivityLair", ("item_id", "LURE2"));
                    break;
                case "DIAMOND_FACTORY":
                    game.InTransaction(tx => tx.GetPlayer(1).ChangeGoods("MAGIC_CRYSTAL", 5));
                    await AssertSucceedsOnce("FriendAction.combineDiamond", ("type", 1));
                    break;
                case "PUZZLE":
                    await AssertSucceedsOnce("MiniGameAction.play", ("tp", 1), ("st", 1));
                    break;
                case "INDIAN_ARROWHEADS":
                    await game.CallOk("ShopAction.buy", ("item_id", "HOE"), ("item_num", 1));
                    var digReply = await game.CallOk("TreasureAction.digTreasure", ("id", "HOE"), ("num", 1));
                    Assert.Equal(5, digReply["lastIconIdAry"]!.AsArray().Count);
                    // Digs until diamonds are won. Clients add these diamonds themselves, so the reply must not contain
                    // the new balance.
                    game.InTransaction(tx => tx.GetPlayer(1).ChangeGoods("HOE", 999));
                    while (digReply.At("winIconAry.D") == null)
                        digReply = await game.CallOk("TreasureAction.digTreasure", ("id", "HOE"), ("num", 1));
                    Assert.Null(digReply["money"]);
                    break;
                case "EXPEDITION":
                    Assert.Equal(1500, (await game.CallOk("TaskAction.expeditionActivityView")).Int("score"));
                    Assert.True(
                        (await game.CallOk("RankingAction.expeditionActRankView"))["rank_list"]!.AsArray().Count > 10);
                    Assert.Equal(2, CountRewardedStages(key));
                    break;
                case "PERSONAL_ACTIVITY":
                    Assert.Equal(2500, (await game.CallOk("TaskAction.personActivityView")).Int("scores"));
                    Assert.Equal(1, CountRewardedStages(key));
                    break;
                case var _ when key.StartsWith("daily_activity_", StringComparison.Ordinal):
                    if (key == "daily_activity_10")
                        await game.CallOk("FeedAction.luckyWheelLottery", ("num", 1));
                    var coinsBefore = CountOwned(game, "AC");
                    await AssertSucceedsOnce("FeedAction.getDailyReward", ("activityId", key.Split('_')[2]),
                        ("index", 1));
                    Assert.Equal(coinsBefore + 10, CountOwned(game, "AC"));
                    break;
                default:
                    // Events with battles have their own tests.
                    Assert.Contains(key, s_battleEvents);
                    break;
            }
        }

        int CountRewardedStages(string key) =>
            game.InTransaction(tx => tx.GetPlayer(1).ServerData.Int($"events.{key}.paid"));
    }

    [Fact]
    public async Task The_list_of_running_events_has_only_unlocked_events_and_the_rebels()
    {
        await using var game = await TestGame.Start("""{"maincity":{"building_list":{"1":{"build_lv":5}}}}""",
            runningEvent: "REBEL");
        var events = (await game.CallOk("AttackAction.activityView"))["data"]!.AsArray()
            .ToDictionary(static row => row.Text("key"));
        Assert.Contains("REBEL", events);
        // Clients then show the arena as open, without a countdown.
        Assert.Equal((1, 0), (events["CROSS_ARENA"].Int("fn"), events["CROSS_ARENA"].Int("last_time")));
        Assert.DoesNotContain("DIAMOND_FACTORY", events);
    }

    [Fact]
    public async Task An_event_the_player_has_seen_is_new_again_when_it_returns_but_not_if_it_never_ends()
    {
        await using var game = await TestGame.Start(startingState: "mid");
        foreach (var id in (string[])["LEAGUE", "CROSS_ARENA"])
            await game.CallOk("UserAction.updateCalendarRedTips", ("id", id));
        await LogInAfterDays(game, 14);
        var calendar = (await game.CallOk("AttackAction.activityCalendar")).Tree("data")!;
        Assert.Equal((1, 0), (calendar.Int("LEAGUE.redTip"), calendar.Int("CROSS_ARENA.redTip")));
    }

    [Fact]
    public async Task Theme_games_refuse_moves_out_of_order_and_the_jigsaw_ends_a_day_before_the_others()
    {
        await using var game = await TestGame.Start(startingState: "mid");
        foreach (var (action, field, value) in (ValueTuple<string, string, object>[])[
            ("PairMatchAction.openCard", "index", 0), ("PairMatchAction.start", "", 0),
            ("PairMatchAction.selectChallenger", "targetObj", "H1"), ("LuckyDiceAction.getLuckyDiceReward", "", 0),
            ("LuckyDiceAction.giveUpReward", "", 0), ("LuckyDiceAction.giveUpLuckyDice", "", 0),
            ("ActivityAction.diceWalk", "type", 2), ("ActivityAction.diceReward", "id", 1),
            ("ActivityAction.puzzleUnlock", "id", 1),
            ("ActivityAction.puzzlePlay", "id", 1), ("ActivityAction.puzzleVerify", "id", 1),
            ("FeedAction.getJiemiReward", "index", 5),
            ("TreasureAction.digTreasure", "id", "HOE")])
            Assert.NotEqual("ok", await game.CallForCode(action, (field, value), ("num", 1)));
        await game.CallOk("ActivityAction.diceWalk", ("type", 1));
        Assert.NotEqual("ok", await game.CallForCode("ActivityAction.diceWalk", ("type", 1)));

        await LogInAfterDays(game, 10);
        await game.CallOk("FeedAction.getThemeReward", ("type", 6), ("index", 1));
        await game.CallOk("ActivityAction.diceWalk", ("type", 1));
        Assert.Equal("msg_event_end", await game.CallForCode("ActivityAction.puzzleUnlock", ("id", 1)));
        await LogInAfterDays(game, 1);
        Assert.Equal(
            "msg_event_end", await game
                .CallForCode("FeedAction.themeShopping", ("type", 10), ("index", 1), ("num", 1)));
    }

    [Fact]
    public async Task A_lucky_dice_challenge_left_open_overnight_does_not_count_the_next_day()
    {
        await using var game = await TestGame.Start(startingState: "mid");
        var isHit = (await game.CallOk("LuckyDiceAction.luckyDice")).Int("reward.1.hit") == 1;
        await LogInAfterDays(game, 1);
        await game.CallOk(isHit ? "LuckyDiceAction.getLuckyDiceReward" : "LuckyDiceAction.giveUpLuckyDice");
        Assert.Equal(0, (await game.CallOk("LuckyDiceAction.luckyDiceView")).Int("lucky_num"));
    }

    [Theory]
    [InlineData("daily_activity_3", Deed.Train, 3, "AC")]
    [InlineData("PERSONAL_ACTIVITY", Deed.Train, 2, "AC")]
    [InlineData("EXPEDITION", Deed.Hunt, 4, "D")]
    [InlineData("THEME", Deed.Recharge, 7, "D")]
    public async Task The_winner_of_an_event_is_rewarded_once_when_it_ends(string runningEvent, string deed, int days,
        string item)
    {
        await using var game = await TestGame.Start(startingState: "mid", runningEvent: runningEvent);
        game.InTransaction(tx => tx.GetPlayer(1).CountDeed(deed, 1_000_000));
        game.Advance(
            game.InTransaction(tx => Calendar.DayStart(tx.Now)) + days * Calendar.SecondsPerDay - 1 - game.Now);
        var (before, mailCount) = (CountOwned(game, item), CountMails());
        game.Advance(1);
        Assert.True(CountOwned(game, item) > before);
        Assert.True(CountMails() > mailCount);
        mailCount = CountMails();
        game.Advance(Calendar.SecondsPerHour);
        Assert.Equal(mailCount, CountMails());

        long CountMails() => game.InTransaction(tx =>
            tx.Sql.Value<long>("SELECT COUNT(*) FROM letters WHERE player = 1 AND body LIKE '%letter_event_rank%'"));
    }

    [Theory]
    [InlineData(9001)]
    [InlineData(2)]
    public async Task The_fastest_jigsaw_player_wins_the_kingdom_and_world_rankings_wherever_his_castle_is(int kingdom)
    {
        await using var game = await TestGame.Start(startingState: "late", runningEvent: "THEME");
        await LogInAfterDays(game, 5);
        game.InTransaction(tx => tx.GetPlayer(1).ChangeGoods("PUZZLE", 99));
        await SolveJigsaw(game);
        game.InTransaction(tx =>
        {
            if (kingdom == AncientRealm.GetKingdom(tx.Tables))
                AncientRealm.Enter(tx.GetPlayer(1), kingdom);
            else
                tx.GetPlayer(1).MoveTo(tx.Cells.RandomFreePlace(kingdom, tx.Random));
        });
        var reply = await game.CallOk("RankingAction.PuzzleRankView", ("p_id", 1), ("k", kingdom));
        Assert.Equal(1, reply.Int("my_rank"));
        Assert.InRange(reply["rank_list"]!.AsArray().Count, 20, 50);
        game.Advance(5 * Calendar.SecondsPerDay);
        var texts = TestGame.Tables("English").Single().Rows;
        foreach (var (ranking, scope) in ((string, string)[])[("rank", "kingdom"), ("w_rank", "world")])
            Assert.Equal([$"Jigsaw picture 1 ({scope})"], game.InTransaction(tx => tx.Sql.Column<string>(
                "SELECT body ->> '$.words[1]' FROM letters WHERE player = 1 AND body ->> 'reward' = @0",
                tx.Tables["theme_activity"].At($"25.task.1.{ranking}_reward.1")!.ToJsonString()))
                .Select(name => texts.Text(name[1..])));
    }

    [Fact]
    public async Task A_prize_won_while_offline_is_pushed_at_the_next_login()
    {
        await using var game = await TestGame.Start(startingState: "mid", runningEvent: "daily_activity_3");
        game.InTransaction(tx => tx.GetPlayer(1).CountDeed(Deed.Train, 1_000_000));
        await LogInAfterDays(game, 3);
        using var socket = await game.Client.OpenSocket();
        var frame = await TestClient.Request(
            socket, (short)No.ReqGateUserLogin, $$"""{"uidk": "1_1", "ticket": "{{game.Client.Ticket}}"}""");
        while (frame.Number != (short)No.AckItemDataSync)
            frame = await TestClient.ReadNext(socket);
        var pushed = JsonNode.Parse(frame.Payload.Span)!["syncItem"]!.AsArray()
            .Single(item => item.Text("itemId") == "AC");
        Assert.Equal(CountOwned(game, "AC"), pushed.Long("num"));
    }

    [Fact]
    public async Task The_rarer_of_two_pairs_wins_and_five_equal_pictures_win_the_jackpot()
    {
        await using var game = await TestGame.Start("""{"bagView": {"item_list": {"HOE": 50000}}}""", "mid");
        var (digReply, jackpot, diamondsWon) = game.InTransaction(tx =>
        {
            var player = tx.GetPlayer(1);
            while (true)
            {
                var (before, diamonds) = (Digging.View(player).Long("jackPot"), player.GetOwnedAmount("D"));
                var reply = Digging.Dig(player, "HOE", 1);
                if (reply.Int("isWinBig") == 1)
                    return (reply, before, player.GetOwnedAmount("D") - diamonds);
                var pairs = reply["lastIconIdAry"]!.AsArray().CountBy(static picture => (string)picture!)
                    .Where(static group => group.Value == 2).ToList();
                // The rarer picture has the higher key.
                if (pairs.Count == 2)
                    Assert.Equal(pairs.Max(static pair => pair.Key), reply.Text("winPicture"));
            }
        });
        Assert.Equal((diamondsWon, "1_1"), (digReply.Long("winIconAry.D"), digReply["playInfo"]![0].Text("playId")));
        Assert.True(diamondsWon > jackpot && digReply.Long("jackPot") < jackpot);
    }

    [Fact]
    public async Task Seven_day_tasks_require_certain_medals_and_chapters()
    {
        await using var game = await TestGame.Start(
            """{"bagView": {"item_list": {"MEDAL1": 5, "MEDAL2": 1}}, "user_info": {"score": {"G": 2500}}}""");
        await LogInAfterDays(game, 2);
        foreach (var day in (int[])[1, 3])
            Assert.NotEqual(
                "ok", await game.CallForCode("SevenTaskAction.getSevenTask", ("flag", 1), ("date", day), ("id", 8)));
        await game.CallOk("HeroAction.militaryCombine", ("item_id", "MEDAL2"), ("num_item", 1));
        game.InTransaction(tx => tx.GetPlayer(1).Data.Set("dungeonView.dungeon", "BR1_10"));
        foreach (var day in (int[])[1, 3])
            await game.CallOk("SevenTaskAction.getSevenTask", ("flag", 1), ("date", day), ("id", 8));

        // A medal also counts if it was made before its task opened.
        await game.CallOk("HeroAction.militaryCombine", ("item_id", "MEDAL3"), ("num_item", 1));
        await LogInAfterDays(game, 7);
        await game.CallOk("SevenTaskAction.getSevenTask", ("flag", 2), ("date", 10), ("id", 8));
    }

    [Fact]
    public async Task Free_stamina_can_be_claimed_once_at_each_mealtime()
    {
        await using var game = await TestGame.Start();
        var tomorrow = Calendar.DayStart(game.Now) + Calendar.SecondsPerDay;
        foreach (var (hour, isMealtime) in (ValueTuple<int, bool>[])[(11, false), (12, true), (13, false), (19, true),
            (36, true)])
        {
            game.Advance(tomorrow + hour * Calendar.SecondsPerHour - game.Now);
            await LogInAfterDays(game, 0);
            var before = await game.GetNumber("stamina");
            await game.Client.Call("FeedAction.getDailyStamina");
            Assert.Equal(before + (isMealtime ? 30 : 0), await game.GetNumber("stamina"));
        }
    }

    [Theory]
    [InlineData(6, 500)]
    [InlineData(7, 575)]
    public async Task Savings_earn_interest_only_if_kept_to_the_end(int days, int payout)
    {
        await using var game = await TestGame.Start();
        Assert.NotEqual("ok", await game.CallForCode("FeedAction.buyFund", ("id", 3), ("principal", 500)));
        await game.CallOk("FeedAction.buyFund", ("id", 2), ("principal", 500));
        Assert.NotEqual("ok", await game.CallForCode("FeedAction.buyFund", ("id", 1), ("principal", 100)));
        await LogInAfterDays(game, days);
        var before = await game.GetNumber("user_info.score.D");
        await game.CallOk("FeedAction.getFundReward");
        Assert.Equal(before + payout, await game.GetNumber("user_info.score.D"));
        Assert.NotEqual("ok", await game.CallForCode("FeedAction.getFundReward"));
    }

    [Fact]
    public async Task A_month_card_brings_a_reward_on_each_of_thirty_days()
    {
        await using var game = await TestGame.Start();
        var before = CountOwned(game, "EN1");
        game.InTransaction(tx => tx.GetPlayer(1).CountDeed(Deed.Recharge, 500, "1001"));
        foreach (var (days, isDue) in (ValueTuple<int, bool>[])[(0, false), (1, true), (0, false), (28, true),
            (1, false)])
        {
            await LogInAfterDays(game, days);
            var reply = await game.Client.Call("FeedAction.getAccumulateReward", ("type", 5), ("pay_id", "1001"));
            Assert.Equal(isDue, reply.At("info.item_list") != null);
        }
        // 29 of the 30 rewards were claimed or sent by mail. The first day's reward comes with the purchase, which this
        // test skips.
        Assert.Equal(before + 29, CountOwned(game, "EN1"));
    }

    private static long CountOwned(TestGame game, string item) =>
        game.InTransaction(tx => tx.GetPlayer(1).GetOwnedAmount(item));

    private static async Task AssertRewarded(TestGame game, string action, string fields = "") =>
        Assert.Contains((await game.CallOk(action, TestGame.Fields(fields)))["syncItem"]!.AsArray(),
            static item => item.Long("diff") > 0);

    /// <summary>Plays the theme event: claims task rewards, buys from its shops, and plays its games.</summary>
    private static async Task PlayTheme(TestGame game)
    {
        foreach (var task in (string[])["type=5&index=1", "type=5&index=2", "type=7&index=1"])
            await AssertRewarded(game, "FeedAction.getThemeReward", task);
        Assert.Equal("msg_code_712", await game.CallForCode("FeedAction.getThemeReward", ("type", 5), ("index", 1)));
        await game.CallOk("ShopAction.buyDiamond", ("type", "231"));
        await AssertRewarded(game, "FeedAction.themeShopping", "type=9&index=1&num=1");
        await AssertRewarded(game, "FeedAction.themeShopping", "type=10&index=1&num=1");
        await AssertRewarded(game, "ActivityAction.diceWalk", "type=2");
        game.InTransaction(tx => tx.GetPlayer(1).ChangeGoods("DICE", 20));
        await AssertRewarded(game, "ActivityAction.diceWalk", "type=2");
        await AssertRewarded(game, "ActivityAction.diceWalk", "type=2");
        await AssertRewarded(game, "ActivityAction.diceReward", "id=1");

        while ((await game.CallOk("LuckyDiceAction.luckyDice")).Int("reward.1.hit") == 0)
        {
        }
        await AssertRewarded(game, "LuckyDiceAction.getLuckyDiceReward");

        await game.CallOk("PairMatchAction.selectChallenger",
            ("targetObj", $"{(await game.CallOk("PairMatchAction.view"))["targetList"]![0]}"));
        await game.CallOk("PairMatchAction.start");
        var deck = game.InTransaction(tx =>
            Themes.StateOf(tx.GetPlayer(1), "pairs")["deck"]!.AsArray().Select(card => (int)card!).ToList());
        await game.CallOk("PairMatchAction.openCard", ("index", 0));
        await AssertRewarded(game, "PairMatchAction.openCard", $"index={deck.LastIndexOf(deck[0])}");

        await SolveJigsaw(game);
    }

    private static async Task SolveJigsaw(TestGame game)
    {
        await game.CallOk("ActivityAction.puzzleUnlock", ("id", 1));
        await game.CallOk("ActivityAction.puzzlePlay", ("id", 1));
        game.Advance(60);
        var player = await game.GetPlayerData();
        using var cipher = DES.Create();
        cipher.Key = Encoding.UTF8.GetBytes(player.Text("t_date2"));
        var board = Encoding.UTF8.GetBytes($"{string.Join(',', Enumerable.Range(1, 35))},{game.Now}");
        var encryptedBoard =
            Convert.ToBase64String(cipher.EncryptCbc(board, Encoding.UTF8.GetBytes(player.Text("t_date"))));
        Assert.Equal(3,
            (await game.CallOk("ActivityAction.puzzleVerify", ("id", 1), ("list", encryptedBoard))).Int("star"));
    }

    private static async Task LogInAfterDays(TestGame game, int days)
    {
        game.Advance(days * Calendar.SecondsPerDay);
        await game.Client.LogIn("device-1");
    }
}
