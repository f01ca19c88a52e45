namespace Movra.Server.Tests;

public class InvasionTests
{
    private const int Hour = 3600, Day = 86400;

    [Theory]
    [InlineData(true, 12)]
    [InlineData(false, 0)]
    public async Task Waves_come_until_a_lord_is_defeated_and_are_rewarded_when_the_event_ends(bool hasArmy,
        int waveCount)
    {
        await using var game = await TestGame.Start(startingState: "late", runningEvent: "REBEL");
        game.InTransaction(tx =>
        {
            var lord = tx.GetPlayer(1);
            lord.Soldiers.Clear();
            new Wall(lord).View.Remove("formation");
            new Wall(lord).DamageTraps(new Wall(lord).ReadyTraps.ToList());
            if (hasArmy)
                lord.ChangeSoldiers("S1", 5_000_000);
        });
        Assert.Equal(0, (await game.CallOk("WorldwarAction.rebelView")).Int("guild_score"));
        Assert.Equal("1", (await game.CallOk("WorldwarAction.callRebel")).Text("rebel.index"));
        Assert.NotEqual("ok", await game.CallForCode("WorldwarAction.callRebel"));
        Assert.Equal(
            1, Assert.Single((await game.CallOk("AttackAction.getArmyInfoLog"))["log"]!.AsArray())
                .Int("offensive.rebel"));
        game.Advance(Hour);

        var view = await game.CallOk("WorldwarAction.rebelView");
        Assert.Equal((waveCount, false, null), (view.Int("win_num"), (bool)view["call_rebel"]!, view["rebel"]));
        Assert.Equal(50 * waveCount * (waveCount + 1), view.Int("person_score"));
        Assert.Equal(Math.Max(1, waveCount), CountMails(game, "%word_traitor%"));
        Assert.Empty(game.InTransaction(tx => tx.Cells.Where("data LIKE '%rebels%'")));
        game.Advance(2 * Day);
        Assert.Equal(hasArmy ? 2 : 0, CountMails(game, "%letter_rebel_%"));
        // The NPC allies' points count at once, too, and don't grow after the last wave.
        Assert.Equal(
            view.Int("guild_score"), (await game.CallOk("WorldwarAction.rebelView")).Int("guild_score"));
        Assert.NotEmpty(
            (await game.CallOk("RankingAction.rebelRankview", ("type", 2))).At("rank_list.1.rank")!.AsArray());
    }

    [Fact]
    public async Task Rebels_called_from_the_ancient_realm_attack_every_member()
    {
        await using var game = await TestGame.Start(startingState: "late", runningEvent: AncientRealm.Event);
        const int ancientKingdom = 9001;
        game.InTransaction(tx => AncientRealm.Enter(tx.GetPlayer(1), ancientKingdom));
        Assert.Equal(ancientKingdom, (await game.CallOk("WorldwarAction.callRebel")).Int("rebel.k"));

        game.InTransaction(tx =>
        {
            var alliance = tx.GetPlayer(1).Alliance!;
            Assert.Equal(
                alliance.Members.Where(static member => member.Castle >= 14)
                    .Select(static member => (member.Place.Kingdom, Player.UidkOf(member.Id))).Order(),
                new[] { alliance.Kingdom, ancientKingdom }.SelectMany(kingdom =>
                    Rebellion.MapViews(tx, alliance.Id, kingdom))
                    .Select(static attack => (attack.Int("kid"), attack.Text("dstUid"))).Order());
        });
    }

    [Fact]
    public async Task An_NPC_leader_calls_the_rebels_while_a_member_is_online()
    {
        await using var game =
            await TestGame.Start("""{"group":{"gid":"1","status":7}}""", startingState: "late", runningEvent: "REBEL");
        using var socket = await game.Client.Connect();
        for (var time = 0; time < 3 * Hour; time += 300)
            game.Advance(300);
        Assert.InRange((await game.CallOk("WorldwarAction.rebelView")).Int("win_num"), 1, 12);
    }

    [Theory]
    [InlineData("mid", "REBEL", "msg_limite_chef")]
    [InlineData("late", null, "msg_event_end")]
    public async Task Only_leaders_can_call_the_rebels_and_only_during_the_event(string startingState,
        string? runningEvent,
        string errorCode)
    {
        await using var game = await TestGame.Start(startingState: startingState, runningEvent: runningEvent);
        Assert.Equal(errorCode, await game.CallForCode("WorldwarAction.callRebel"));
    }

    [Theory]
    [InlineData(100, 3, 2, 1)]
    [InlineData(4_000_000, 1, 4, 0)]
    public async Task The_boss_is_slain_or_escapes_and_the_damage_is_ranked(
        int health, int phaseAfterHunt, int phaseNextDay, int lastBlowMails)
    {
        await using var game = await TestGame.Start(startingState: "mid", runningEvent: "WORLD_BOSS");
        var view = await game.CallOk("WorldBossAction.view");
        var place = new Place(1, view.Int("x"), view.Int("y"));
        game.InTransaction(tx =>
        {
            var (boss, lord) = (tx.Cells.At(place), tx.GetPlayer(1));
            boss.Data["life"] = health;
            tx.Cells.PutForToday(boss);
            tx.Marches.Send(lord, MarchType.Hunt, place,
                Army.FromSpareSoldiers(lord, 50) with { Heroes = [lord.Heroes.First().Id] }, new() { ["atkNum"] = 2 });
        });
        game.Advance(600);
        Assert.Equal(phaseAfterHunt, (await game.CallOk("WorldBossAction.view")).Int("fn"));
        Assert.InRange(long.Parse((await game.CallOk("WorldBossAction.ranking")).Text("my_hurt")), 100, health);

        game.Advance(Day - game.Now % Day + 1);
        Assert.Equal(phaseNextDay, (await game.CallOk("WorldBossAction.view")).Int("fn"));
        Assert.Equal((lastBlowMails, 2),
            (CountMails(game, "%letter_last_blow%"), CountMails(game, "%letter_event_rank%")));
        Assert.Equal(CellKind.Empty, game.InTransaction(tx => tx.Cells.At(place).Kind));
    }

    private static int CountMails(TestGame game, string pattern) =>
        (int)game.InTransaction(tx =>
            tx.Sql.Value<long>("SELECT COUNT(*) FROM letters WHERE player = 1 AND body LIKE @0", pattern));
}
