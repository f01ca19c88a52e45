using System.Diagnostics;
using System.Numerics;
using Movra.Engine.Drawing;
using Movra.Game;
using Movra.Shot;

namespace Movra.Benchmarks.World;

/// <summary>Measures the world map in a real window, with a server.</summary>
public static class MapBenchmarks
{
    // During the warm-up, the map moves in circles until the object pools have grown to their final size.
    private const int Marches = 50, WarmUpFrames = 500;

    public static void Run()
    {
        if (!WindowHost.HasDisplay)
        {
            Console.WriteLine("map: no display");
            return;
        }
        using var game = new SampleGame(new WindowOptions());
        game.Show("City");
        // Draws the city first, so that loading the city doesn't count as part of opening the map.
        game.RunFrames(60);
        TimeOpening(game, "map, first opened");
        game.Show(UIWorldMap.Screen);
        var map = UIMgr.instance.GetUI(UIWorldMap.Screen)!.Need<UIWorldMap>().Scroller;
        var (x, y, now) = (map.centerX, map.centerY, TimeMgr.instance.GetTimeStamp());
        var startOffset = -MapMgr.instance.MapItemWorldCoordToLocalPos(x, y);
        FrameBenchmark.Run(() => game.RunFrames(1), "map, idle", static _ => { });
        FrameBenchmark.Run(() => game.RunFrames(1), "map, dragged", MoveInCircle, WarmUpFrames);

        var marches = new JsonTree();
        for (var i = 0; i < Marches; i++)
            marches[$"m{i}"] = JsonTree.Create(
                "id", $"m{i}", "name", "Lord", "tp", 1 + i % 11, "to", 1, "startTime", now - 5000,
                "endTime", now + 5000, "startPosX", x - 4, "startPosY", y + i % 10 * 2 - 10, "endPosX", x + i % 5 * 2,
                "endPosY", y + 4 - i / 10 * 2);
        map.UpdateMarchLine(marches);
        FrameBenchmark.Run(() => game.RunFrames(1), $"map, dragged with {Marches} marches", MoveInCircle, WarmUpFrames);

        var (memory, start) = (GC.GetTotalMemory(true), Stopwatch.GetTimestamp());
        for (var step = 0; step <= 600; step++)
        {
            map.SetMapCenterMoveTo(-110 * step, 110 * step, false);
            game.RunFrames(1);
        }
        var (seconds, memoryGrowth) =
            (Stopwatch.GetElapsedTime(start).TotalSeconds, (GC.GetTotalMemory(true) - memory) / 1024);
        Console.WriteLine(FormattableString.Invariant($"map, crossed: {seconds:F1} s, {memoryGrowth} KB more memory"));
        UIMain.ReturnToCity();
        game.RunFrames(180);
        TimeOpening(game, "map, opened again");

        // Moves the map in a small circle, so that the client never requests another area. The server's reply would
        // remove the marches of this benchmark.
        void MoveInCircle(int frame)
        {
            var offset = startOffset + new Vector2(MathF.Cos(frame / 20f), MathF.Sin(frame / 20f)) * 190;
            map.SetMapCenterMoveTo(offset.X, offset.Y, false);
        }
    }

    /// <summary>
    /// Measures the time from leaving the city until the map shows the server's cells. Half a second of this time is
    /// the animation of the clouds.
    /// </summary>
    private static void TimeOpening(SampleGame game, string name)
    {
        var (lord, watch, last) = (GlobalManager.main_actor!.GetZubPropController(), Stopwatch.StartNew(), 0f);
        var mainThreadTime = ThreadTime.Milliseconds;
        UIWorldMap.ShowAndMove(lord.x, lord.y, true, 0, null, null, true);
        while (UIMgr.instance.GetUI(UIWorldMap.Screen)?.GetComponent<UIWorldMap>() is not { m_isCastleShow: true })
        {
            var now = (float)watch.Elapsed.TotalSeconds;
            game.Window!.RunFrame(now - last);
            last = now;
        }
        Console.WriteLine(
            $"{name}: {watch.ElapsedMilliseconds} ms "
            + $"({ThreadTime.Milliseconds - mainThreadTime:F0} ms on the main thread)");
    }
}
