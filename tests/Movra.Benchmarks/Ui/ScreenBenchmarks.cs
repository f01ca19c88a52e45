using Movra.Engine;
using Movra.Engine.Drawing;
using Movra.Game;
using Movra.Shot;

namespace Movra.Benchmarks.Ui;

/// <summary>
/// Measures the time from opening a screen with sample data to the end of its first frame. A cached screen should take
/// less than 16 ms. The city isn't drawn, because without a graphics card it takes more than 16 ms by itself.
/// </summary>
public static class ScreenBenchmarks
{
    private static readonly string[] s_screens =
    [
        "MessageBox", "PacketUI", "BuildBuildingInfoUI", "CastleBuildingInfoUI", "CityFunctionBuildingUI",
        "B1BuildingDetailUI", "OtherUI",
    ];

    public static void Run()
    {
        if (!WindowHost.HasDisplay)
        {
            Console.WriteLine("screens: no display");
            return;
        }
        using var game = new SampleGame(new WindowOptions());
        foreach (var screen in s_screens)
        {
            game.Show(screen);
            GlobalManager.mainCamera!.Enabled = false;
            var parameters = UIMgr.instance.FindUI(screen)!.Need<XUI>().viewData;
            Benchmark.PrintShortestTime($"cached {screen}", OpenScreen, () =>
            {
                UIMgr.instance.CloseUI(screen);
                game.RunFrames(1);
            });
            DestroyScreen();
            Benchmark.PrintShortestTime($"new {screen}", OpenScreen, DestroyScreen);

            void DestroyScreen()
            {
                UIMgr.instance.DestoryUI(UIMgr.instance.FindUI(screen)!.Need<XUI>());
                GameHost.Current.RunFrame(1 / 60f);
            }

            void OpenScreen()
            {
                UIMgr.instance.ShowUI(screen, parameters);
                // Also shows the frame, which waits until it has been drawn. Otherwise the drawing would be measured
                // for some screens but not for others.
                game.RunFrames(1);
            }
        }
    }
}
