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
        await using var game = await TestGame.Start(stage: "late", runningEvent: runningEvent);
        Play();
        game.Advance(game.InTransaction(tx => Calendar.DayStart(tx.Now)) + hours * Calendar.Hour - 1 - game.Now);
        Play();
        var before = PrizeLetters();
        game.Advance(1);
        var paid = PrizeLetters();
        Assert.NotEqual(before, paid);

        for (var pause = 0; pause < 3; pause++)
        {
            Play();
            game.Advance(3 * Calendar.Hour);
        }
        Assert.Equal(paid, PrizeLetters());
        AssertLettersNameTheirEvent(game);

        void Play() => game.InTransaction(tx =>
        {
            var lord = tx.PlayerOf(1);
            if (tx.Calendar.Running(runningEvent) != null)
            {
                if (runningEvent == AncientRealm.Event && !lord.IsAbroad)
                    AncientRealm.Enter(lord, AncientKingdom);
                if (runningEvent == CrossWar.Event && !lord.IsAbroad)
                    CrossWar.Invade(lord, 2);
                if (runningEvent == Rebellion.Event && Rebellion.MayCall(lord))
                    Rebellion.Call(lord);
            }
            if (runningEvent == Invasion.Event)
                Invasion.RecordHit(lord, lord.Place, 1_000_000, isLastBlow: false);
            if (deed != "")
                lord.CountDeed(deed, 1_000_000, "2");
        });

        string PrizeLetters() => game.InTransaction(tx => string.Join('\n', tx.Sql.Column<string>(
            "SELECT body FROM letters WHERE player = 1 AND body LIKE @0 ORDER BY id",
            runningEvent == CrossWar.Event ? "%letter_event_stage%" : "%letter_event_rank%")));
    }

    [Theory]
    [InlineData(AncientRealm.Event, 7, "letter_event_unclaimed%ANCIENT")]
    [InlineData(AncientRealm.Event, 7, "letter_event_stage%UNITY_BOX")]
    [InlineData(League.Name, 6, "letter_event_unclaimed%LEAGUE")]
    [InlineData(KingdomActivities.Event, 3, "letter_event_unclaimed%OPEN_DAY")]
    [InlineData("daily_activity_5", 3, "letter_event_unclaimed%daily_activity_5")]
    [InlineData("THEME", 11, "letter_event_unclaimed%THEME")]
    [InlineData("GEM_LOTTERY", 5, "letter_event_unclaimed%GEM_LOTTERY")]
    [InlineData("GEM_LOTTERY", 1, "letter_day_missed")]
    [InlineData("GEM_LOTTERY", 9, "letter_event_unclaimed%SEVENDAY\"")]
    [InlineData("GEM_LOTTERY", 16, "letter_event_unclaimed%SEVENDAY2")]
    public async Task Unclaimed_rewards_are_sent_once(string runningEvent, int days, string letter)
    {
        await using var game = await TestGame.Start(stage: "late", runningEvent: runningEvent);
        game.InTransaction(tx =>
        {
            if (runningEvent == AncientRealm.Event)
                AncientRealm.Enter(tx.PlayerOf(1), AncientKingdom);
            tx.PlayerOf(1).CountDeed(Deed.Hunt, 10, "2");
            tx.PlayerOf(1).CountDeed(Deed.Recharge, 900);
            tx.PlayerOf(1).CountDeed(Deed.Train, 1000);
        });
        for (var day = 0; day <= days; day++)
            game.Advance(Calendar.Day);
        Assert.Single(
            game.InTransaction(tx => tx.Sql.Column<long>("SELECT id FROM letters WHERE body LIKE @0", $"%{letter}%")));
    }

    [Fact]
    public async Task The_expeditions_at_home_and_in_the_realm_are_scored_and_rewarded_separately()
    {
        await using var game = await TestGame.Start(stage: "late", runningEvent: "EXPEDITION");
        CountDeed(Deed.Hunt, 40);
        Assert.Equal(4, Count("letter_event_stage"));
        game.Advance(2 * Calendar.Day);
        game.InTransaction(tx => AncientRealm.Enter(tx.PlayerOf(1), AncientKingdom));
        Assert.NotEqual(0, await Rank());
        game.InTransaction(tx => new StayAbroad(tx.PlayerOf(1)).End());
        CountDeed(Deed.Hunt, 10);
        game.InTransaction(tx => AncientRealm.Enter(tx.PlayerOf(1), AncientKingdom));
        await Rank();
        Assert.Equal(5, Count("letter_event_stage"));
        CountDeed(Deed.Kill, 50_000);
        Assert.Equal(8, Count("letter_event_stage"));
        game.InTransaction(tx => new StayAbroad(tx.PlayerOf(1)).End());
        var rank = await Rank();
        CountDeed(Deed.Hunt, 1);
        Assert.True(await Rank() <= rank);
        game.Advance(2 * Calendar.Day);
        Assert.Equal((1, 1), (Count("letter_event_rank%HEXP3"), Count("letter_event_rank%SPDH4")));
        AssertLettersNameTheirEvent(game);

        void CountDeed(string deed, int times) => game.InTransaction(tx => tx.PlayerOf(1).CountDeed(deed, times, "2"));
        long Count(string letter) => game.InTransaction(tx =>
            tx.Sql.Value<long>("SELECT COUNT(*) FROM letters WHERE player = 1 AND body LIKE @0", $"%{letter}%"));
        async Task<int> Rank() => (await game.Ok("RankingAction.expeditionActRankView")).Int("my_rank");
    }

    [Fact]
    public async Task Unclaimed_daily_rewards_are_sent_even_if_only_a_construction_loads_the_player()
    {
        await using var game = await TestGame.Start();
        game.InTransaction(tx =>
        {
            var lord = tx.PlayerOf(1);
            lord.CountDeed(Deed.Train, 1000);
            new Construction(lord).Start(Wall.Slot, 1, 2 * Calendar.Day);
        });
        game.Advance(2 * Calendar.Day);
        Assert.Contains("letter_day_missed", LetterKeys(game));
    }

    [Theory]
    [InlineData(10, 0)]
    [InlineData(100, 1)]
    public async Task An_online_reward_requires_enough_time_online(int seconds, int letters)
    {
        await using var game = await TestGame.Start();
        await game.Player();
        game.Advance(seconds);
        await game.Player();
        for (var day = 0; day < 2; day++)
        {
            game.Advance(Calendar.Day);
            await game.Client.LogIn("device-1");
            await game.Player();
        }
        Assert.Equal(letters, LetterKeys(game).Count(static key => key == "letter_day_missed"));
    }

    [Fact]
    public async Task A_new_players_rankings_end_while_he_is_away()
    {
        await using var game = await TestGame.Start("""{"lord": {"lv": 90}}""");
        var end = game.InTransaction(tx => tx.Calendar.Running("CELEBRATION", tx.PlayerOf(1)))!.Value.End;
        game.Advance(14 * Calendar.Day);
        Assert.Contains(end,
            game.InTransaction(tx =>
                tx.Sql.Column<long>("SELECT time FROM letters WHERE body ->> 'key' = 'letter_event_rank'")));
    }

    [Theory]
    [InlineData(AncientRealm.Event, AncientKingdom, "1601", 7)]
    [InlineData("WONDER_TEMPLE", 1, "401", 1)]
    public async Task Holding_a_wonder_to_the_end_brings_the_promised_buffs(string runningEvent, int kingdom,
        string id, int days)
    {
        await using var game = await TestGame.Start(stage: "late", runningEvent: runningEvent);
        game.Advance(game.InTransaction(tx => Calendar.DayStart(tx.Now)) + days * Calendar.Day - 120 - game.Now);
        game.InTransaction(tx =>
        {
            var (lord, wonder) = (tx.PlayerOf(1), Wonder.Find(tx, kingdom, id)!);
            if (kingdom == AncientKingdom)
                AncientRealm.Enter(lord, AncientKingdom);
            lord.MoveTo(tx.Cells.NearestFreePlace(wonder.Place)!.Value);
            wonder.TransferTo(lord.AllianceId, lord.Id);
            tx.Marches.Send(lord, MarchType.Reinforce, wonder.Place, new Army([(lord.SoldiersAtHome[0].Id, 10)], []));
        });
        game.Advance(110);
        var promised = (await View())["temple_list"];
        game.Advance(10);
        Assert.Equal(promised.At(id)?.ToJsonString() ?? "[]", (await View())["buff_ids"]?.ToJsonString());
        Assert.Contains("report_wonder_won", LetterKeys(game));

        Task<JsonNode> View() => game.Ok("WorldwarAction.wonderView", ("k", kingdom), ("wonderId", id));
    }

    /// <summary>Checks that every letter about a prize names its event, by the key of an existing text.</summary>
    private static void AssertLettersNameTheirEvent(TestGame game)
    {
        var texts = TestGame.Tables("English").Single().Rows;
        Assert.All(
            game.InTransaction(tx => tx.Sql.Column<string>("""
                SELECT body ->> '$.words[1]' FROM letters WHERE body ->> 'key' IN ('letter_event_rank', 'letter_event_stage')
                """)),
            name => Assert.True(texts.ContainsKey(name[1..]), name));
    }

    private static List<string> LetterKeys(TestGame game) =>
        game.InTransaction(tx => tx.Sql.Column<string>("SELECT body ->> 'key' FROM letters WHERE player = 1"));
}
