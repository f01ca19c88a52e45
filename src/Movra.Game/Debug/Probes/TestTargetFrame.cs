using System.Diagnostics;

namespace Movra.Game;

/// <summary>Measures how fast components are found. The measurement blocks one frame until it is finished.</summary>
public sealed class TestTargetFrame : Component
{
    private const float updateInterval = 0.1f;

    public int passes = 100_000_000;

    /// <summary>The number of loop passes per second.</summary>
    public static int fps { get; private set; }

    protected override void OnStarted()
    {
        // Uses its own stopwatch, because game time doesn't advance within a frame.
        var watch = Stopwatch.StartNew();
        for (int exeCount = 0, frames = 1; exeCount < passes; exeCount++, frames++)
        {
            if (Object.GetComponent<PropController>() != null)
                for (var i = 0; i < 5; i++)
                    Object.GetComponent<PropController>();
            if (watch.Elapsed.TotalSeconds is not (> updateInterval and var seconds))
                continue;
            fps = (int)(frames / seconds);
            frames = 0;
            Log.Info($"{fps}");
            watch.Restart();
        }
    }
}
