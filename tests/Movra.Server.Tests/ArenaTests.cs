/*
 * Plays the arena through server requests and checks its rules on attacks, rewards, rivals and the
 * default defence. Each test starts its own game from the "mid" state, so nothing carries over
 * between them. Days pass only through game.Advance, which the reward tests use to reach the end
 * of a day. Where no request shows or sets up what a test needs, it works on the database or the
 * Arena class inside a transaction.
 */
namespace Movra.Server.Tests;

public class ArenaTests
{
    /// <summary>
    /// Both texts are sent as form fields: the team before an attack, the report after it. The
    /// tested server accepts the report only once a team has been accepted.
    /// </summary>
    private const string HeroTeam = """{"1":{"heroidu":"H21","hero_pos":1}}""",
        VictoryReport = """{"winner":1,"replay":{"ver":"0.0.9"}}""";

    [Fact]
    public async Task A_win_counts_once_shows_in_the_ranking_and_is_rewarded_when_the_day_ends()
    {
        await using var game = await TestGame.Start(startingState: "mid");
        await game.CallOk("LordAction.batchBuyLordFashion", ("fashion_json", "[F11,F12]"));
        await game.CallOk("LordAction.setLordFashion", ("fashion_json", "[F11,F12]"));
        var arenaView = await RequestArena("ArenaAction.view");
        Assert.Equal(("2", "F12"), (arenaView.Text("my_info.mounts_id"), arenaView.Text("my_info.fashion_id")));
        // The rival has to come from the offered list: the requests below show that rank 1 is
        // refused with arena_changed, while this rank is accepted.
        var rivalRank = arenaView["pk_list"]![0].Int("rank");
        (string Action, string Fields, string Code)[] requests =
        [
            ("AttackAction.attack1", $"attack_json={VictoryReport}", "msg_impossible_check"),
            ("AttackAction.attackPreInfo", $"rank=1&form_json={HeroTeam}", "arena_changed"),
            ("AttackAction.attackPreInfo", $"rank={rivalRank}&form_json={HeroTeam}", "ok"),
            ("AttackAction.attack1", $"attack_json={VictoryReport}", "ok"),
            ("AttackAction.attack1", $"attack_json={VictoryReport}", "msg_impossible_check"),
            ("AttackAction.playBack", "pk_key=1", "ok"),
            ("ArenaAction.buyTimes", "num=10", "ok"),
            ("ArenaAction.buyTimes", "num=1", "arena_purchaseTimes"),
            ("ArenaAction.getRankReward", "num=0", "msg_impossible_check"),
        ];
        // The order matters. A victory report is refused until attackPreInfo has succeeded, and
        // one success admits one report, so the second is refused. Likewise, buying 10 attempts
        // uses up the allowance for the single one after it. Comparing pairs makes a failure name
        // the action.
        foreach (var (action, fields, code) in requests)
            Assert.Equal(
                (action, code),
                (action,
                    (await game.Client.Call(action, TestGame.Fields("ancient=1&pk_type=15&" + fields))).Text("msg")));
        // After the win the player holds the rival's rank, and the refused second report has not
        // moved him further.
        Assert.Equal(rivalRank,
            (await game.CallOk("RankingAction.rankView", TestGame.Fields("type=3&page=1&page_num=5"))).Int("my_rank"));

        game.Advance(86400);
        var mails = (await game.CallOk("MailAction.getMailInfo", ("type", 2)))["mail_list"]!.AsArray();
        Assert.Equal(["letter_arena_day", "letter_arena_best"], mails.Select(mail => mail.Text("key")));
        // The reward for a new best rank is 2 D for each place gained: rising from 50 to 40 would
        // bring 20.
        Assert.Equal(2 * (arenaView.Int("my_info.rank") - rivalRank), mails[1].Int("reward.D"));
        var view = await RequestArena("ArenaAction.view");
        // The new day remembers the rank held when the last one ended and starts with 5 attempts,
        // whatever was bought or used before.
        Assert.Equal((rivalRank, 5), (view.Int("last_rank"), view.Int("my_info.attack_num")));
        // The reward refused on the first day can now be claimed, but only once.
        await RequestArena("ArenaAction.getRankReward");
        Assert.Equal("msg_impossible_check", await game.CallForCode("ArenaAction.getRankReward", ("ancient", 1)));

        Task<System.Text.Json.Nodes.JsonNode> RequestArena(string action) => game.CallOk(action, ("ancient", 1));
    }

    [Theory]
    [InlineData(1, null, 4, 3)]
    [InlineData(2, "ANCIENT_ARENA", 23, 14)]
    public async Task Every_day_is_rewarded_and_unclaimed_rewards_are_sent_by_mail(int arena, string? runningEvent,
        int dayCount, int mailCount)
    {
        // Without an event, 4 days bring 3 letters, and one reward is still open to claim. With
        // the event, 23 days bring 14 letters and leave nothing to claim.
        await using var game = await TestGame.Start(startingState: "mid", runningEvent: runningEvent);
        await game.CallOk("ArenaAction.view", ("ancient", arena));
        game.Advance(dayCount * Calendar.SecondsPerDay);
        // The letters are counted before the test sends another request, so they must not depend
        // on the player claiming or viewing anything.
        Assert.Equal(mailCount, game.InTransaction(tx =>
            tx.Sql.Value<long>(
                "SELECT COUNT(*) FROM letters WHERE player = 1 AND body ->> 'key' = @0",
                runningEvent == null ? "letter_arena_reward" : "letter_ancient_arena_reward")));
        await game.Client.LogIn("device-1");
        var canClaim = (await game.Client.Call("ArenaAction.getRankReward", ("ancient", arena))).Text("msg") == "ok";
        Assert.Equal(runningEvent == null, canClaim);
        Assert.Equal(runningEvent == null ? "ok" : "arena_tips16",
            (await game.Client.Call("ArenaAction.buyTimes", ("ancient", arena), ("num", 1))).Text("msg"));
    }

    [Theory]
    [InlineData(6)]
    [InlineData(16)]
    public async Task Refreshing_offers_different_rivals_even_near_the_top(int testedRank)
    {
        await using var game = await TestGame.Start(startingState: "mid");
        var ownRank = (await game.CallOk("ArenaAction.view", ("ancient", 1))).Int("my_info.rank");
        // Swaps two ranks in one statement, since the sum of both minus one gives the other: with
        // 40 and 6, 46 - 40 = 6 and 46 - 6 = 40. If both are equal, nothing changes.
        game.InTransaction(tx => tx.Sql.Run(
            "UPDATE arena SET place = @0 + @1 - place WHERE place IN (@0, @1)", ownRank, testedRank));
        var offeredRanks = await FindRivalRanks("ArenaAction.view");
        var refreshedRanks = await FindRivalRanks("ArenaAction.refreshRank");
        Assert.Equal(4, refreshedRanks.Count);
        Assert.NotEqual(offeredRanks, refreshedRanks);

        async Task<List<int>> FindRivalRanks(string action) =>
            [.. (await game.CallOk(action, ("ancient", 1)))["pk_list"]!.AsArray().Select(rival => rival.Int("rank"))];
    }

    [Fact]
    public async Task The_default_defence_has_sturdy_heroes_in_front_and_archers_and_mages_behind()
    {
        await using var game = await TestGame.Start(startingState: "mid");
        // Sorts the defenders by the row their hero prefers, then by slot, so that the slots can
        // be checked in that order.
        var defenders = game.InTransaction(tx => new Arena(tx.FindPlayer(1)!).Defence
            .Select(hero =>
                (Row: tx.Tables["hero"].Int(hero.Key + ".formation_row"), Slot: (int)(long)hero.Value!))
                    .Order().ToList());
        // Three slots form a line, so slot / 3 is the line number. It must not fall as the
        // preferred row rises: slots 0, 1, 3 give 0, 0, 1 and pass, while 0, 3, 1 give 0, 1, 0 and
        // fail.
        Assert.Equal(
            defenders.Select(static hero => hero.Slot / 3).Order(), defenders.Select(static hero => hero.Slot / 3));
        // Rules out a defence that passes the check above only because all heroes stand in the
        // front line.
        Assert.True(defenders[^1].Slot > 2);
    }
}
