/*
 * Plays the same round of world map, battle and city 20 times in one process and prints the memory
 * at the start and after every fifth round. PlayUntil drives the game frame by frame, because each
 * change of screen finishes only while frames run.
 */
using Movra.Benchmarks.Core;
using Movra.Engine.Drawing;
using Movra.Game;
using Movra.Shot;

namespace Movra.Benchmarks.Resources;

/// <summary>
/// Measures the memory of the process in the city, and again after repeated visits to the world map, a battle and the
/// city. It should stop growing.
/// </summary>
public static class MemoryBenchmark
{
    private const int Rounds = 20, Frames = 30;

    public static void Run()
    {
        if (!WindowHost.HasDisplay)
        {
            Console.WriteLine("memory: no display");
            return;
        }
        using var game = new SampleGame(new WindowOptions());
        game.Show("City");
        game.RunFrames(Frames);
        Print("in the city");
        for (var round = 1; round <= Rounds; round++)
        {
            UIWorldMap.Show(null);
            // The map counts as open once it has grids and no longer waits for data.
            PlayUntil(() =>
                GlobalManager.main_actor!.FindWorldController() is { mapGridList.Count: > 0, m_waitForMapData: false });
            BattleBenchmarks.StartBattle(game, 5, (uint)round);
            game.RunFrames(Frames);
            GlobalManager.instance.StartRoutine(GlobalManager.instance.StartBattleAsync("City", new JsonTree()));
            PlayUntil(() => GlobalManager.instance.currentState is CtoCityState { isStartOK: true });
            if (round % 5 == 0)
                Print($"after {round} rounds");
        }

        void PlayUntil(Func<bool> condition)
        {
            while (!condition())
                game.RunFrames(1);
            // The extra frames let the new screen run for a while before the next change or
            // measurement.
            game.RunFrames(Frames);
        }
    }

    private static void Print(string when)
    {
        // The shift by 20 turns bytes into whole megabytes. The working set is read first, before
        // GetTotalMemory(true) forces a garbage collection.
        var (process, managed) = (Environment.WorkingSet >> 20, GC.GetTotalMemory(true) >> 20);
        Console.WriteLine($"{when}: {process} MB, {managed} MB of them managed");
    }
}
