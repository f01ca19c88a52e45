using System.Numerics;
using Movra.Engine.Drawing;
using Movra.Engine.Tests.Drawing;
using Movra.Shot;

namespace Movra.Game.Tests.World;

/// <summary>The map in a real window.</summary>
public sealed class MapWindowTests
{
    private const int Marches = 50, Frames = 20, Turns = 4;

    // Near enough to ask for no other area, whose list would take the marches away.
    private const float Reach = 350;

    [WindowFact]
    public void A_dragged_map_with_many_marches_makes_no_objects_on_land_that_it_has_shown()
    {
        using var game = new SampleGame(new WindowOptions { IsHidden = true });
        game.Show("City");
        game.Show(UIWorldMap.Screen);
        var map = UIMgr.instance.GetUI(UIWorldMap.Screen)!.GetComponent<UIWorldMap>()!.Scroller;
        var (x, y, now) = (map.centerX, map.centerY, TimeMgr.instance.GetTimeStamp());
        var marches = new JsonTree();
        for (var i = 0; i < Marches; i++)
            marches[$"m{i}"] = JsonTree.Create(
                "id", $"m{i}", "name", "Lord", "gName", "TAG", "tp", 1 + i % 11, "to", 1 + i % 2, "startTime", now - 5000,
                "endTime", now + 5000, "startPosX", x - 4, "startPosY", y + i % 10 * 2 - 10,
                "endPosX", x + i % 5 * 2, "endPosY", y + 4 - i / 10 * 2);
        map.UpdateMarchLine(marches);

        var (home, made) = (-MapMgr.instance.MapItemWorldCoordToLocalPos(x, y), 0L);
        for (var i = 0; i < Turns * Frames; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * i / Frames);
            var before = GC.GetAllocatedBytesForCurrentThread();
            map.SetMapCenterMoveTo(home.X + cos * Reach, home.Y + sin * Reach, false);
            map.UpdateMapTerrain();
            map.UpdateMapItems();
            map.UpdateMarchLineClip();
            if (i >= (Turns - 1) * Frames)
                made += GC.GetAllocatedBytesForCurrentThread() - before;
            game.Play(1);
        }

        Assert.Equal(0, made);
    }
}
