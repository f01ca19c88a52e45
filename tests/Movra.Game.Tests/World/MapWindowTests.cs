using System.Diagnostics;
using System.Numerics;
using Movra.Engine.Drawing;
using Movra.Engine.Input;
using Movra.Engine.Tests.Drawing;
using Movra.Shot;

namespace Movra.Game.Tests.World;

/// <summary>Tests in a real window that dragging the map allocates no memory.</summary>
public sealed class MapWindowTests
{
    private const int MarchCount = 50, FrameCount = 30;

    // The radius of the circles in which the map is dragged, in pixels. Larger circles would load another area, and its
    // reply would remove the test's marches.
    private const float DragRadius = 160;

    private static readonly TimeSpan s_timeout = TimeSpan.FromMinutes(2);

    [WindowFact]
    public void Dragging_the_map_over_loaded_land_allocates_no_memory()
    {
        using var game = new SampleGame(new WindowOptions { IsHidden = true });
        game.Show("City");
        game.Show(UIWorldMap.Screen);
        var map = UIMgr.instance.GetUI(UIWorldMap.Screen)!.Need<UIWorldMap>().Scroller;
        var (x, y, now) = (map.centerX, map.centerY, TimeMgr.instance.GetTimeStamp());
        Assert.Equal(0, MeasureMinAllocation(game));

        var marches = new JsonTree();
        for (var i = 0; i < MarchCount; i++)
            marches[$"m{i}"] = JsonTree.Create(
                "id", $"m{i}", "name", "Lord", "gName", "TAG", "tp", 1 + i % 11, "to", 1 + i % 2,
                "startTime", now - 5000, "endTime", now + 5000, "startPosX", x - 4, "startPosY", y + i % 10 * 2 - 10,
                "endPosX", x + i % 5 * 2, "endPosY", y + 4 - i / 10 * 2);
        map.UpdateMarchLine(marches);
        Assert.Equal(0, MeasureMinAllocation(game));
        Assert.NotEqual((x, y), (map.centerX, map.centerY));
    }

    /// <summary>Drags the map in circles until one circle allocates no memory, but for two minutes at most.</summary>
    /// <returns>The fewest bytes that a circle allocated. Single circles may allocate memory, for example while the
    /// runtime still compiles code or when the game sends a message.</returns>
    private static long MeasureMinAllocation(SampleGame game)
    {
        var (input, stopwatch, minAllocated) = (InputState.Current, Stopwatch.StartNew(), long.MaxValue);
        var middle =
            new Vector2(GameHost.Current.Application.ScreenWidth, GameHost.Current.Application.ScreenHeight) / 2;
        input.IsScripted = true;
        input.MovePointer(middle);
        input.Press(PointerButton.Primary);
        while (minAllocated > 0 && stopwatch.Elapsed < s_timeout)
        {
            long allocated = 0;
            for (var i = 0; i < FrameCount; i++)
            {
                var (sin, cos) = MathF.SinCos(MathF.Tau * i / FrameCount);
                input.MovePointer(middle + new Vector2(cos, sin) * DragRadius);
                var bytesBefore = GC.GetAllocatedBytesForCurrentThread();
                game.RunFrames(1);
                allocated += GC.GetAllocatedBytesForCurrentThread() - bytesBefore;
            }
            minAllocated = Math.Min(minAllocated, allocated);
        }
        input.Release(PointerButton.Primary);
        game.RunFrames(1);
        return minAllocated;
    }
}
