using System.Text.Json.Nodes;

namespace Movra.Server.Tests;

/// <summary>Checks that prizes and unclaimed rewards are paid exactly once when an event or a day ends.</summary>
public sealed class EventEndTests
{
    private const int AncientKingdom = 9001;

    /// <param name="hours">Hours from the midnight before the event began to the end of its ranking.</param>
    [Theory]
    [InlineData("daily_activity_3", Deed.Train, 72)]
    [InlineData("PERSONAL_ACTIVITY", Deed.Train, 48)]
    [InlineData("EXPEDITION", Deed.Hunt, 96)]
    [InlineData("THEME", Deed.Recharge, 168)]
    [InlineData(KingdomActivities.Event, Deed.Hunt, 72)]
    [InlineData(AncientRealm.Event, Deed.Hunt, 156)]
    [InlineData(CrossWar.Event, Deed.Kill, 24)]
    [InlineData(Invasion.Event, "", 24)]
    [InlineData(Rebellion.Event, "", 48)]
    public async Task Prizes_are_paid_once_whatever_is_done_afterwards(string runningEvent, string deed, int hours)
    {
        await using var game = await TestGame.Start(startingState: "late", runningEvent: runningEvent);
        TakePart();
        game.Advance(
            game.InTransaction(tx => Calendar.DayStart(tx.Now)) + hours * Calendar.SecondsPerHour - 1 - game.Now);
        TakePart();
        var before = GetPrizeMails();
        game.Advance(1);
        var prizes = GetPrizeMails();
        Assert.NotEqual(before, prizes);

        for (var round = 0; round < 3; round++)
        {
            TakePart();
            game.Advance(3 * Calendar.SecondsPerHour);
        }
        Assert.Equal(prizes, GetPrizeMails());
        AssertMailsNameTheirEvent(game);

        void TakePart() => game.InTransaction(tx =>
        {
            var lord = tx.GetPlayer(1);
            if (tx.Calendar.Running(runningEvent) != null)
            {
                if (runningEvent == AncientRealm.Event && !lord.IsAbroad)
                    AncientRealm.Enter(lord, AncientKingdom);
                if (runningEvent == CrossWar.Event && !lord.IsAbroad)
                    CrossWar.Invade(lord, 2);
                if (runningEvent == Rebellion.Event && Rebellion.CanCall(lord))
                    Rebellion.Call(lord);
            }
            if (runningEvent == Invasion.Event)
                Invasion.RecordHit(lord, lord.Place, 1_000_000, isLastBlow: false);
            if (deed != "")
                lord.CountDeed(deed, 1_000_000, "2");
        });

        string GetPrizeMails() => game.InTransaction(tx => string.Join('\n', tx.Sql.Column<string>(
            "SELECT body FROM letters WHERE player = 1 AND body LIKE @0 ORDER BY id",
            runningEvent == CrossWar.Event ? "%letter_event_stage%" : "%letter_event_rank%")));
    }

    [Theory]
    [InlineData(AncientRealm.Event, 7, "letter_event_unclaimed%ANCIENT")]
    [InlineData(AncientRealm.Event, 7, "letter_event_stage%UNITY_BOX")]
    [InlineData(LeagueEntry.Event, 6, "letter_event_unclaimed%LEAGUE")]
    [InlineData(KingdomActivities.Event, 3, "letter_event_unclaimed%OPEN_DAY")]
    [InlineData("daily_activity_5", 3, "letter_event_unclaimed%daily_activity_5")]
    [InlineData("THEME", 11, "letter_event_unclaimed%THEME")]
    [InlineData("GEM_LOTTERY", 5, "letter_event_unclaimed%GEM_LOTTERY")]
    [InlineData("GEM_LOTTERY", 1, "letter_day_missed")]
    [InlineData("GEM_LOTTERY", 9, "letter_event_unclaimed%SEVENDAY\"")]
    [InlineData("GEM_LOTTERY", 16, "letter_event_unclaimed%SEVENDAY2")]
    public async Task Unclaimed_rewards_are_sent_once(string runningEvent, int dayCount, string mailPattern)
    {
        await using var game = await TestGame.Start(startingState: "late", runningEvent: runningEvent);
        game.InTransaction(tx =>
        {
            if (runningEvent == AncientRealm.Event)
                AncientRealm.Enter(tx.GetPlayer(1), AncientKingdom);
            tx.GetPlayer(1).CountDeed(Deed.Hunt, 10, "2");
            tx.GetPlayer(1).CountDeed(Deed.Recharge, 900);
            tx.GetPlayer(1).CountDeed(Deed.Train, 1000);
        });
        for (var day = 0; day <= dayCount; day++)
            game.Advance(Calendar.SecondsPerDay);
        Assert.Single(
            game.InTransaction(tx =>
                tx.Sql.Column<long>("SELECT id FROM letters WHERE body LIKE @0", $"%{mailPattern}%")));
    }

    [Fact]
    public async Task The_expeditions_at_home_and_in_the_ancient_realm_are_scored_and_rewarded_separately()
    {
        await using var game = await TestGame.Start(startingState: "late", runningEvent: "EXPEDITION");
        CountDeed(Deed.Hunt, 40);
        Assert.Equal(4, CountMails("letter_event_stage"));
        game.Advance(2 * Calendar.SecondsPerDay);
        game.InTransaction(tx => AncientRealm.Enter(tx.GetPlayer(1), AncientKingdom));
        Assert.NotEqual(0, await GetRank());
        game.InTransaction(tx => new StayAbroad(tx.GetPlayer(1)).End());
        CountDeed(Deed.Hunt, 10);
        game.InTransaction(tx => AncientRealm.Enter(tx.GetPlayer(1), AncientKingdom));
        await GetRank();
        Assert.Equal(5, CountMails("letter_event_stage"));
        CountDeed(Deed.Kill, 50_000);
        Assert.Equal(8, CountMails("letter_event_stage"));
        game.InTransaction(tx => new StayAbroad(tx.GetPlayer(1)).End());
        var rank = await GetRank();
        CountDeed(Deed.Hunt, 1);
        Assert.True(await GetRank() <= rank);
        game.Advance(2 * Calendar.SecondsPerDay);
        Assert.Equal((1, 1), (CountMails("letter_event_rank%HEXP3"), CountMails("letter_event_rank%SPDH4")));
        AssertMailsNameTheirEvent(game);

        void CountDeed(string deed, int times) => game.InTransaction(tx => tx.GetPlayer(1).CountDeed(deed, times, "2"));
        long CountMails(string mailPattern) => game.InTransaction(tx =>
            tx.Sql.Value<long>("SELECT COUNT(*) FROM letters WHERE player = 1 AND body LIKE @0", $"%{mailPattern}%"));
        async Task<int> GetRank() => (await game.CallOk("RankingAction.expeditionActRankView")).Int("my_rank");
    }

    [Fact]
    public async Task A_puzzle_level_can_still_be_won_shortly_after_the_event()
    {
        await using var game = await TestGame.Start(runningEvent: SwapPuzzle.Event);
        game.Advance(game.InTransaction(tx => tx.Calendar.Running(SwapPuzzle.Event)!.Value.End) + 60 - game.Now);
        await game.CallOk("MiniGameAction.play", ("tp", 1), ("st", 1));
        game.Advance(600);
        Assert.Equal("msg_event_end", await game.CallForCode("MiniGameAction.play", ("tp", 1), ("st", 2)));
    }

    [Fact]
    public async Task Unclaimed_daily_rewards_are_sent_even_if_only_a_construction_loads_the_player()
    {
        await using var game = await TestGame.Start();
        game.InTransaction(tx =>
        {
            var lord = tx.GetPlayer(1);
            lord.CountDeed(Deed.Train, 1000);
            new Construction(lord).Start(Wall.Slot, 1, 2 * Calendar.SecondsPerDay);
        });
        game.Advance(2 * Calendar.SecondsPerDay);
        Assert.Contains("letter_day_missed", GetMailKeys(game));
    }

    [Theory]
    [InlineData(10, false, 0)]
    [InlineData(100, false, 1)]
    [InlineData(10, true, 1)]
    public async Task An_online_reward_requires_enough_time_online(int seconds, bool staysConnected, int mailCount)
    {
        await using var game = await TestGame.Start();
        await game.GetPlayerData();
        using var socket = staysConnected ? await game.Client.Connect() : null;
        game.Advance(seconds);
        await game.GetPlayerData();
        for (var day = 0; day < 2; day++)
        {
            game.Advance(Calendar.SecondsPerDay);
            await game.Client.LogIn("device-1");
            await game.GetPlayerData();
        }
        Assert.Equal(mailCount, GetMailKeys(game).Count(static key => key == "letter_online_missed"));
    }

    [Fact]
    public async Task A_new_players_rankings_end_while_he_is_away()
    {
        await using var game = await TestGame.Start("""{"lord": {"lv": 90}}""");
        var end = game.InTransaction(tx => tx.Calendar.Running("CELEBRATION", tx.GetPlayer(1)))!.Value.End;
        game.Advance(14 * Calendar.SecondsPerDay);
        Assert.Contains(end,
            game.InTransaction(tx =>
                tx.Sql.Column<long>("SELECT time FROM letters WHERE body ->> 'key' = 'letter_event_rank'")));
    }

    [Theory]
    [InlineData(AncientRealm.Event, AncientKingdom, "1601", 7)]
    [InlineData("WONDER_TEMPLE", 1, "401", 1)]
    public async Task Holding_a_wonder_to_the_end_brings_the_promised_buffs(string runningEvent, int kingdom,
        string wonderId, int dayCount)
    {
        await using var game = await TestGame.Start(startingState: "late", runningEvent: runningEvent);
        game.Advance(
            game.InTransaction(tx => Calendar.DayStart(tx.Now)) + dayCount * Calendar.SecondsPerDay - 120 - game.Now);
        game.InTransaction(tx =>
        {
            var (lord, wonder) = (tx.GetPlayer(1), Wonder.Find(tx, kingdom, wonderId)!);
            if (kingdom == AncientKingdom)
                AncientRealm.Enter(lord, AncientKingdom);
            lord.MoveTo(tx.Cells.NearestFreePlace(wonder.Place)!.Value);
            wonder.TransferTo(lord.AllianceId, lord.Id);
            tx.Marches.Send(lord, MarchType.Reinforce, wonder.Place, new Army([(lord.SoldiersAtHome[0].Id, 10)], []));
        });
        game.Advance(110);
        var promisedBuffs = (await ViewWonder())["temple_list"];
        game.Advance(10);
        Assert.Equal(promisedBuffs.At(wonderId)?.ToJsonString() ?? "[]",
            (await ViewWonder())["buff_ids"]?.ToJsonString());
        Assert.Contains("report_wonder_won", GetMailKeys(game));

        Task<JsonNode> ViewWonder() => game.CallOk("WorldwarAction.wonderView", ("k", kingdom), ("wonderId", wonderId));
    }

    /// <summary>Checks that the event's name in every mail about a prize is the key of an existing text.</summary>
    private static void AssertMailsNameTheirEvent(TestGame game)
    {
        var texts = TestGame.Tables("English").Single().Rows;
        Assert.All(
            game.InTransaction(tx => tx.Sql.Column<string>("""
                SELECT body ->> '$.words[1]' FROM letters
                WHERE body ->> 'key' LIKE 'letter_event_rank%' OR body ->> 'key' = 'letter_event_stage'
                """)),
            name => Assert.True(texts.ContainsKey(name[1..]), name));
    }

    private static List<string> GetMailKeys(TestGame game) =>
        game.InTransaction(tx => tx.Sql.Column<string>("SELECT body ->> 'key' FROM letters WHERE player = 1"));
}
