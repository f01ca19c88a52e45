using Movra.Engine;
using Movra.Engine.Drawing;
using Movra.Game;
using Movra.Shot;

namespace Movra.Benchmarks.Ui;

/// <summary>
/// From the call that opens a screen to the end of its first frame, filled as for its picture; a cached one should take
/// less than 16 ms. The city isn't drawn: without a graphics card that alone takes longer.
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
            var ps = UIMgr.instance.FindUI(screen)!.Need<XUI>().viewData;
            Benchmark.Time($"cached {screen}", Open, () =>
            {
                UIMgr.instance.CloseUI(screen);
                game.Play(1);
            });
            Forget();
            Benchmark.Time($"new {screen}", Open, Forget);

            void Forget()
            {
                UIMgr.instance.DestoryUI(UIMgr.instance.FindUI(screen)!.Need<XUI>());
                GameHost.Current.RunFrame(1 / 60f);
            }

            void Open()
            {
                UIMgr.instance.ShowUI(screen, ps);
                // With the showing, which waits for the device: otherwise only some screens would pay for their
                // drawing.
                game.Play(1);
            }
        }
    }
}
