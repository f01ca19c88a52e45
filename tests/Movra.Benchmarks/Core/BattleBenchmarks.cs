using System.Diagnostics;
using Movra.Engine;
using Movra.Engine.Drawing;
using Movra.Engine.Widgets;
using Movra.Game;
using Movra.Shot;
namespace Movra.Benchmarks.Core;

/// <summary>
/// Whole battles: unseen ones should run 200 times faster than real time or more, and leave no memory behind.
/// </summary>
public static class BattleBenchmarks
{
    private const int Battles = 100;

    private static BattleState Battle => GlobalManager.instance.currentBattleState!;

    public static void Run()
    {
        RunUnseen();
        if (!WindowHost.HasDisplay)
            return;
        using var game = new SampleGame(new WindowOptions());
        TimeStart(game);
        game.Show("City");
        Begin(game, 5, 1);
        FrameBenchmark.Run(game.Window!, "5 against 5", _ => { });
    }

    /// <summary>The first battle of a run, which has the most to read. It should begin within 1.5 s.</summary>
    private static void TimeStart(SampleGame game)
    {
        game.Show(UIDupTeam.Screen);
        game.Play(5);
        PointerEvents.Current.ClickOn(UIMgr.instance.GetUI(UIDupTeam.Screen)!.Need("OK"));
        var (watch, last, own) = (Stopwatch.StartNew(), 0f, ThreadTime.Milliseconds);
        while (Battle is not { name: "mainline", tickCount: > 0 })
        {
            var now = (float)watch.Elapsed.TotalSeconds;
            game.Window!.Step(now - last);
            last = now;
        }
        own = ThreadTime.Milliseconds - own;
        Console.WriteLine(
            $"from \"Fight\" to the first step: {watch.ElapsedMilliseconds} ms ({own:F0} the main thread's)");
    }

    private static void RunUnseen()
    {
        using var game = new SampleGame();
        game.Show("City");
        var (watch, fought, memory) = (new Stopwatch(), 0f, 0L);
        for (var seed = 1u; seed <= Battles; seed++)
        {
            Begin(game, 9, seed);
            BattleMgr.instance.SetIsNoGraphics(true);
            watch.Start();
            while (Battle.battleState == BATTLE_STATE.START)
                Step(game);
            watch.Stop();
            fought += BattleTimeMgr.instance.GetTime();
            if (seed == 10)
                memory = GC.GetTotalMemory(true);
        }
        var (pace, grown) = (fought / watch.Elapsed.TotalSeconds, (GC.GetTotalMemory(true) - memory) / 1024);
        Console.WriteLine(
            FormattableString.Invariant($"9 against 9 unseen: {pace:F0} times real time, {grown} KB more at the end"));
        CountBytes(game);
    }

    /// <summary>A step without a blow makes nothing. The rest is the record of what was seen.</summary>
    private static void CountBytes(SampleGame game)
    {
        var (bytes, steps) = (0L, 0);
        for (var seed = 1u; seed <= Battles; seed++)
        {
            BattleMgr.instance.SetIsNoGraphics(true);
            Begin(game, 5, seed);
            var before = GC.GetAllocatedBytesForCurrentThread();
            while (Battle.battleState == BATTLE_STATE.START)
                Step(game);
            bytes += GC.GetAllocatedBytesForCurrentThread() - before;
            steps += Battle.tickCount;
        }
        Console.WriteLine($"5 against 5 unseen: {bytes / steps} bytes a step");
    }

    private static void Step(SampleGame game)
    {
        if (game.Window is { } window)
            window.Step(1 / 30f);
        else
            GameHost.Current.RunFrame(1 / 30f);
    }

    internal static void Begin(SampleGame game, int size, uint seed)
    {
        var data = JsonTree.Create("replay", JsonTree.Create("seed", seed));
        foreach (var (camp, first) in new[] { (1, 1), (2, 10) })
            data.SetSubJsonTreeList($"campList.{camp}",
                [.. Enumerable.Range(first, size).Select(static n => JsonTree.Create(
                    "heroid", $"H{n}", "hero_pos", -1, "star", 1, "property", JsonTree.Create("lv", 20, "quality", 1),
                    "skills", JsonTree.Create($"H{n}_5", 1, $"H{n}_3", 1)))]);
        ArenaBattleMgr.instance.StartArenaBattle(data, static _ => { });
        while (!Battle.isStartOK)
            Step(game);
    }
}
