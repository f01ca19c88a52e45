using System.Numerics;
using Movra.Engine.Drawing;

namespace Movra.Benchmarks.Drawing;

/// <summary>The town in a window of 640 x 1024: as the player finds it, and while he drags it about.</summary>
public static class TownBenchmarks
{
    public static void Run()
    {
        if (!WindowHost.HasDisplay)
        {
            Console.WriteLine("town: no display");
            return;
        }
        using var window = new WindowHost(new WindowOptions { IsHidden = true });
        var load = window.Game.Scenes.Load("city");
        while (!load.IsDone)
            window.Step(1 / 60f);
        if (window.Game.Scenes.FindWithTag("MainCamera") is not { } camera)
        {
            Console.WriteLine("town: the content isn't packed");
            return;
        }
        FrameBenchmark.Run(window, "town at rest", _ => { });
        FrameBenchmark.Run(window, "town dragged", _ => camera.Transform.LocalPosition += new Vector3(0.001f, 0, 0));
    }
}
