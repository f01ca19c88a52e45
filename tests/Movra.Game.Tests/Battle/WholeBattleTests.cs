/*
 * Plays complete battles with the game's own heroes, monsters and spawns. A test loads a battle
 * from two teams, advances it with RunUntil, Host.Run or PlayToEnd, and then reads the units, the
 * clock or the final report. One of them records a battle with user input and replays it at other
 * frame lengths, another plays 200 random battles. Managers such as CombatFreezeManager are shared
 * objects, so each freeze or pause is taken back before a battle continues.
 */
using System.Numerics;

namespace Movra.Game.Tests.Battle;

public sealed class WholeBattleTests : BattleTest
{
    private static readonly string[] s_team = ["H1", "H2", "H4", "H6", "H21"];

    [Fact]
    public void Same_seed_and_inputs_give_the_same_battle_at_any_frame_rate_with_or_without_graphics()
    {
        LoadBattle(CreateHeroes(s_team), CreateMonsters("forest_4"));
        var inputs = BattleMgr.instance.battleUserInputMgr;
        // Inputs are given at different moments in mid-battle, stamped with the frame count, so
        // that the replay has to apply each at its proper frame.
        RunUntil(() => Battle.tickCount > 40);
        inputs.SetBattleTimeScale(BattleTimeMgr.instance.frameCount, GameValue.Time_Scale_2);
        inputs.SetAutoUseActiveSkill(BattleTimeMgr.instance.frameCount, false);
        RunUntil(() => Battle.tickCount > 150);
        foreach (var hero in s_team)
            inputs.ManualUseSkill(BattleTimeMgr.instance.frameCount, hero);
        var originalRecord = PlayAndRecord(1 / 60f);
        // Taken out before the replays, since each later battle brings a report of its own.
        var userInputs = Report!.GetJson("replay.user_input");
        Assert.Equal("success", Report.GetString("result"));

        // 0.011 is shorter than the recorded 1/60 s and 0.25 far longer, so several battle steps
        // fall into one frame; the result must not depend on it.
        foreach (var frameSeconds in new float?[] { null, 0.011f, 0.25f })
        {
            LoadBattle(CreateHeroes(s_team), CreateMonsters("forest_4"), inputs: JsonTree.Parse(userInputs),
                state: "playback_general");
            foreach (var (original, replayed) in originalRecord.Zip(PlayAndRecord(frameSeconds)))
                Assert.True(original == replayed, $"{original}\n{replayed}");
        }

        // Plays the battle and returns everything that was shown, the exact final position and health of each unit, and
        // the number of random numbers drawn.
        List<string> PlayAndRecord(float? frameSeconds)
        {
            // The list is filled when the battle_over event arrives, while the units can still be
            // read. Camp names are replaced by A and B so that names given anew in each battle do
            // not count as a difference. PlayToEnd runs before its result is added, so the number
            // of draws comes last.
            var events = new List<string>();
            Game.battleEventService.SetEventListener("battle_over", null, _ => events.AddRange([
                .. Game.playbackRecorder.GetSeqList().GetSubJsonTreeList("seq")
                    .Select(record =>
                        record.ToString().Replace(Battle.aPlayerCamp, "A").Replace(Battle.bPlayerCamp, "B")),
                .. Battle.AllUnits().Select(unit => $"{unit.GetPosition():R} {unit.GetCombatController().GetHP()}")]));
            events.Add("draws " + PlayToEnd(frameSeconds).GetInt("seed_count"));
            return events;
        }
    }

    [Fact]
    public void Frames_without_an_attack_allocate_no_memory()
    {
        LoadBattle(CreateHeroes(s_team), CreateMonsters("forest_4"));
        BattleMgr.instance.battleUserInputMgr.SetAutoUseActiveSkill(BattleTimeMgr.instance.frameCount, true);
        var allocated = new List<long>(4096);
        while (Battle.battleState == BATTLE_STATE.START)
        {
            var allocatedBefore = GC.GetAllocatedBytesForCurrentThread();
            Host.RunFrame(FrameSeconds);
            // The difference is taken before Add runs, so memory for the list itself does not
            // count toward any frame.
            allocated.Add(GC.GetAllocatedBytesForCurrentThread() - allocatedBefore);
        }
        // Frames with attacks may allocate, so only a share is required: of 900 frames, more than
        // 300 must allocate nothing.
        Assert.True(allocated.Count(static bytes => bytes == 0) > allocated.Count / 3, string.Join(' ', allocated));
    }

    [Fact]
    public void Battles_of_random_teams_all_end_without_an_error()
    {
        var (heroes, spawns) =
            (ConfigManager.Table("hero").GetKeysArray(), ConfigManager.Table("spawn").GetKeysArray());
        // A fixed seed gives the same teams in each run. All choices draw from this one generator,
        // so an added draw changes every battle after it.
        var random = new Random(1);
        var results = new HashSet<string>();
        for (var seed = 1u; seed <= 200; seed++)
        {
            BattleMgr.instance.SetIsNoGraphics(true);
            // Even seeds set two random teams against each other, odd seeds a team against a
            // random spawn.
            StartLoading(CreateRandomTeam(), seed % 2 == 0
                ? CreateRandomTeam() : CreateMonsters(spawns[random.Next(spawns.Length)]), seed, 120, null,
                "arena", "battle_forest");
            results.Add(PlayToEnd().GetString("result"));
            foreach (var unit in Battle.AllUnits().Select(unit => unit.GetCombatController()))
                Assert.InRange(unit.GetHP(), 0, unit.GetMaxHP());
            Assert.True(Report!.GetSubJsonTree("replay.combatStat.1.hero") is { IsEmpty: false },
                $"nobody fought with seed {seed}");
            // The seed in the text tells which battle to repeat; the test stops at the first one
            // with an error.
            Assert.Equal("", string.Join('\n', LoggedErrors.Distinct().Select(error => $"seed {seed}: {error}")));
        }
        // Two different results must occur, or the random teams would test only one outcome.
        Assert.Equal(2, results.Count);

        JsonTree CreateRandomTeam()
        {
            // Draws one to seven heroes; GetItems can pick the same one twice, and Distinct then
            // makes the team smaller.
            var team = CreateHeroes(random.GetItems(heroes, random.Next(1, 8)).Distinct());
            foreach (var hero in team.GetSubJsonTree("heros")!.Values.OfType<JsonTree>())
                for (var skillNumber = 1; skillNumber <= 4; skillNumber++)
                    hero.SetInt($"skills.{hero.GetString("id")}_{skillNumber}", random.Next(1, 4));
            return team;
        }
    }

    [Fact]
    public void Rage_does_not_change_in_a_freeze_and_a_full_bar_stays_full_until_the_skill_is_cast()
    {
        LoadBattle(CreateHeroes("H1", "H2"), CreateHeroes("H7"));
        Battle.aPlayerFormation!.SetTeamAutoUseActiveSkill(false);
        var (fullUnit, halfFullUnit) =
            (Battle.GetHero("H1", "1")!.GetCombatController(), Battle.GetHero("H2", "1")!.GetCombatController());
        // With skills switched off, no attack adds rage and only the change over time is left to
        // see.
        foreach (var unit in Battle.AllUnits())
            unit.GetBehaviorController().SetAutoUseSkill(false);
        fullUnit.FillRage();
        halfFullUnit.AddRage(500);
        CombatFreezeManager.instance.NotifyEnterCombatFreezeState("one");
        Host.Run(3);
        CombatFreezeManager.instance.NotifyLeaveCombatFreezeState("one");
        Host.Run(2.6f);
        // The half-full bar loses 2 in the 2.6 s after the freeze; had the 3 s of freeze counted
        // too, it would be lower than 498. The full bar loses nothing.
        Assert.Equal((fullUnit.GetMaxRage(), 498), (fullUnit.GetRage(), halfFullUnit.GetRage()));
    }

    [Fact]
    public void Fighters_stop_at_the_edge_of_a_boss_and_reach_him_there()
    {
        Files.Add("config/spawn.json", """{"alone":{"wave_1_dist":7,"wave_1_heros":"warlord,1"}}""");
        // The old table has to be dropped before Init, which then reads the spawn added above.
        ConfigManager.UnloadConfig("spawn");
        SpawnMgr.instance.Init();
        LoadBattle(CreateHeroes("H1", "H21"), CreateMonsters("alone"));
        var boss = Battle.bPlayerFormation!.GetHero(0)!;
        // Rage above 0 in each hero is the sign that all have joined the fight, so they must have
        // reached the boss.
        RunUntil(() => Battle.aPlayerFormation!.All(static hero => hero.GetCombatController().GetRage() > 0));
        Host.Run(1);
        Assert.All(Battle.aPlayerFormation!,
            hero => Assert.InRange(Vector3.Distance(hero.GetPosition(), boss.GetPosition()), 2.5f, 3));
    }

    [Fact]
    public void Time_runs_out_for_side_A_and_stands_still_in_freezes_and_pauses()
    {
        LoadBattle(CreateHeroes("H1"), CreateHeroes("H7"), seconds: 2);
        var freeze = CombatFreezeManager.instance;
        RunUntil(() => Battle.tickCount > 6);
        var (usedTime, position) = (Battle.useBattleTimeF, Battle.aPlayerFormation!.GetHero(0)!.GetPosition());
        freeze.NotifyEnterCombatFreezeState("one");
        freeze.NotifyEnterCombatFreezeState("two");
        // Two holders keep the freeze; after one has left, the other must still hold it for the
        // next 3 s.
        freeze.NotifyLeaveCombatFreezeState("one");
        Host.Run(3);
        Assert.Equal(position, Battle.aPlayerFormation.GetHero(0)!.GetPosition());
        freeze.NotifyLeaveCombatFreezeState("two");
        Battle.Pause();
        Host.Run(3);
        Battle.Resume();
        // Neither the 3 s of freeze nor the 3 s of pause may count as battle time.
        Assert.Equal(usedTime, Battle.useBattleTimeF);

        var report = PlayToEnd(FrameSeconds);
        Assert.Equal(("fail", 2, 2),
            (report.GetString("result"), report.GetInt("use_time"), report.GetInt("replay.winner")));
        Assert.InRange(Battle.useBattleTimeF, 1.5f, 1.55f);
        // The end of the battle must leave the global time scale at its normal value.
        Assert.Equal(1, Time.Scale, 0.001f);
    }

    [Theory]
    [InlineData(true, "fail")]
    [InlineData(false, "success")]
    public void Side_without_units_loses_even_without_a_time_limit(bool isOwn, string result)
    {
        // CreateHeroes without names gives an empty team, and the spawn "unknown" gives no
        // monsters. With seconds 0 no time limit can end the battle, so the empty side has to.
        LoadBattle(isOwn ? CreateHeroes() : CreateHeroes("H1"), CreateMonsters(isOwn ? "forest_1" : "unknown"),
            seconds: 0);
        Assert.Equal(result, PlayToEnd().GetString("result"));
    }

    [Fact]
    public void Preview_lines_up_both_teams_and_records_nothing()
    {
        var side = ObjectBuilder.CreateEmptyActor(ACTOR_LIFE.DONT_DELETE, new JsonTree());
        Game.StartBattle("Skill", JsonTree.Create(
            "battle_context", BattleContext.CreateBattleContext(side, null, BattleContext.ArenaPk,
                "skillpreview", 0, null),
            "a_team", new List<string> { "H2", "unknown" }, "b_team", new List<string> { "H1", "H1" }));
        RunUntil(() => Battle.tickCount > 30);
        // The unknown hero is left out, so side A has one unit, while naming H1 twice gives side B
        // two.
        Assert.Equal((1, 2), (Battle.aPlayerFormation!.Count, Battle.bPlayerFormation!.Count));
        Assert.Equal("", Game.playbackRecorder.GetStr());
    }
}
