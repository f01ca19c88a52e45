using System.Diagnostics;
using System.Numerics;
using Movra.Engine.Drawing;
using Movra.Engine.Input;
using Movra.Engine.Tests.Drawing;
using Movra.Shot;

namespace Movra.Game.Tests.World;

/// <summary>The map in a real window.</summary>
public sealed class MapWindowTests
{
    private const int Marches = 50, Frames = 30;

    // In pixels. Near enough to ask for no other area, whose list would take the marches away.
    private const float Reach = 160;

    private static readonly TimeSpan s_timeout = TimeSpan.FromMinutes(2);

    [WindowFact]
    public void Frames_of_a_dragged_map_make_no_objects_on_land_that_it_has_shown()
    {
        using var game = new SampleGame(new WindowOptions { IsHidden = true });
        game.Show("City");
        game.Show(UIWorldMap.Screen);
        var map = UIMgr.instance.GetUI(UIWorldMap.Screen)!.Need<UIWorldMap>().Scroller;
        var (x, y, now) = (map.centerX, map.centerY, TimeMgr.instance.GetTimeStamp());
        Assert.Equal(0, Drag(game));

        var marches = new JsonTree();
        for (var i = 0; i < Marches; i++)
            marches[$"m{i}"] = JsonTree.Create(
                "id", $"m{i}", "name", "Lord", "gName", "TAG", "tp", 1 + i % 11, "to", 1 + i % 2,
                "startTime", now - 5000, "endTime", now + 5000, "startPosX", x - 4, "startPosY", y + i % 10 * 2 - 10,
                "endPosX", x + i % 5 * 2, "endPosY", y + 4 - i / 10 * 2);
        map.UpdateMarchLine(marches);
        Assert.Equal(0, Drag(game));
        Assert.NotEqual((x, y), (map.centerX, map.centerY));
    }

    /// <summary>Holds the map and draws circles with it until one makes no objects.</summary>
    /// <returns>
    /// The bytes of the objects that the best circle made. The first ones fill the pools, a busy machine takes its time
    /// to compile what makes none, and now and then the game speaks to the server and unloads what nobody uses.
    /// </returns>
    private static long Drag(SampleGame game)
    {
        var (input, watch, least) = (InputState.Current, Stopwatch.StartNew(), long.MaxValue);
        var middle =
            new Vector2(GameHost.Current.Application.ScreenWidth, GameHost.Current.Application.ScreenHeight) / 2;
        input.IsScripted = true;
        input.MovePointer(middle);
        input.Press(PointerButton.Primary);
        while (least > 0 && watch.Elapsed < s_timeout)
        {
            long made = 0;
            for (var i = 0; i < Frames; i++)
            {
                var (sin, cos) = MathF.SinCos(MathF.Tau * i / Frames);
                input.MovePointer(middle + new Vector2(cos, sin) * Reach);
                var before = GC.GetAllocatedBytesForCurrentThread();
                game.Play(1);
                made += GC.GetAllocatedBytesForCurrentThread() - before;
            }
            least = Math.Min(least, made);
        }
        input.Release(PointerButton.Primary);
        game.Play(1);
        return least;
    }
}
