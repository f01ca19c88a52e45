using System.Diagnostics;
using Movra.Engine;
using Movra.Engine.Drawing;
using Movra.Engine.Widgets;
using Movra.Game;
using Movra.Shot;
namespace Movra.Benchmarks.Core;

/// <summary>
/// Measures whole battles. Without graphics, they should run at least 200 times faster than real time, and memory
/// shouldn't grow.
/// </summary>
public static class BattleBenchmarks
{
    private const int Battles = 100;

    private static BattleState Battle => GlobalManager.instance.currentBattleState!;

    public static void Run()
    {
        RunWithoutGraphics();
        if (!WindowHost.HasDisplay)
            return;
        using var game = new SampleGame(new WindowOptions());
        TimeStart(game);
        game.Show("City");
        StartBattle(game, 5, 1);
        FrameBenchmark.Run(game.Window!, "5 against 5", _ => { });
    }

    /// <summary>
    /// Measures how long the first battle with graphics takes to start. It has the most to load and should start within
    /// 1.5 s.
    /// </summary>
    private static void TimeStart(SampleGame game)
    {
        game.Show(UIDupTeam.Screen);
        game.RunFrames(5);
        PointerEvents.Current.ClickOn(UIMgr.instance.GetUI(UIDupTeam.Screen)!.Need("OK"));
        var (watch, last, mainThreadTime) = (Stopwatch.StartNew(), 0f, ThreadTime.Milliseconds);
        while (Battle is not { name: "mainline", tickCount: > 0 })
        {
            var now = (float)watch.Elapsed.TotalSeconds;
            game.Window!.RunFrame(now - last);
            last = now;
        }
        mainThreadTime = ThreadTime.Milliseconds - mainThreadTime;
        Console.WriteLine(
            $"from \"Fight\" to the first step: {watch.ElapsedMilliseconds} ms "
            + $"({mainThreadTime:F0} ms on the main thread)");
    }

    private static void RunWithoutGraphics()
    {
        using var game = new SampleGame();
        game.Show("City");
        var (watch, battleSeconds, memory) = (new Stopwatch(), 0f, 0L);
        for (var seed = 1u; seed <= Battles; seed++)
        {
            StartBattle(game, 9, seed);
            BattleMgr.instance.SetIsNoGraphics(true);
            watch.Start();
            while (Battle.battleState == BATTLE_STATE.START)
                Step(game);
            watch.Stop();
            battleSeconds += BattleTimeMgr.instance.GetTime();
            if (seed == 10)
                memory = GC.GetTotalMemory(true);
        }
        var (speed, memoryGrowth) =
            (battleSeconds / watch.Elapsed.TotalSeconds, (GC.GetTotalMemory(true) - memory) / 1024);
        Console.WriteLine(
            FormattableString.Invariant(
                $"9 against 9 without graphics: {speed:F0} times real time, {memoryGrowth} KB more at the end"));
        PrintBytesPerStep(game);
    }

    /// <summary>Prints the memory allocated per battle step. Only recording the replay should allocate any.</summary>
    private static void PrintBytesPerStep(SampleGame game)
    {
        var (bytes, steps) = (0L, 0);
        for (var seed = 1u; seed <= Battles; seed++)
        {
            BattleMgr.instance.SetIsNoGraphics(true);
            StartBattle(game, 5, seed);
            var before = GC.GetAllocatedBytesForCurrentThread();
            while (Battle.battleState == BATTLE_STATE.START)
                Step(game);
            bytes += GC.GetAllocatedBytesForCurrentThread() - before;
            steps += Battle.tickCount;
        }
        Console.WriteLine($"5 against 5 without graphics: {bytes / steps} bytes per step");
    }

    private static void Step(SampleGame game)
    {
        if (game.Window is { } window)
            window.RunFrame(1 / 30f);
        else
            GameHost.Current.RunFrame(1 / 30f);
    }

    internal static void StartBattle(SampleGame game, int size, uint seed)
    {
        var replay = JsonTree.Create("replay", JsonTree.Create("seed", seed));
        foreach (var (camp, firstHero) in new[] { (1, 1), (2, 10) })
            replay.SetSubJsonTreeList($"campList.{camp}",
                [.. Enumerable.Range(firstHero, size).Select(static n => JsonTree.Create(
                    "heroid", $"H{n}", "hero_pos", -1, "star", 1, "property", JsonTree.Create("lv", 20, "quality", 1),
                    "skills", JsonTree.Create($"H{n}_5", 1, $"H{n}_3", 1)))]);
        ArenaBattleMgr.instance.StartArenaBattle(replay, static _ => { });
        while (!Battle.isStartOK)
            Step(game);
    }
}
