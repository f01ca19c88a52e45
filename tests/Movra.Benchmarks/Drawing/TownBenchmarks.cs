using System.Numerics;
using Movra.Engine.Drawing;
using Movra.Game;
using Movra.Shot;

namespace Movra.Benchmarks.Drawing;

/// <summary>
/// Measures how long the frames of an advanced player's city take, in a window of 640 x 1024: while the city is still,
/// while it is dragged, and behind other screens.
/// </summary>
public static class TownBenchmarks
{
    public static void Run()
    {
        if (!WindowHost.HasDisplay)
        {
            Console.WriteLine("town: no display");
            return;
        }
        using var game = new SampleGame(new WindowOptions());
        game.Show("City");
        var camera = GlobalManager.mainCamera!.Transform;
        FrameBenchmark.Run(game.Window!, "town at rest", _ => { });
        FrameBenchmark.Run(game.Window!, "town dragged", _ => camera.Position += new Vector3(0.001f, 0, 0));
        foreach (var screen in (string[])["PacketUI", "CastleBuildingInfoUI"])
        {
            game.Show(screen);
            FrameBenchmark.Run(game.Window!, $"town behind {screen}", _ => { });
        }
    }
}
