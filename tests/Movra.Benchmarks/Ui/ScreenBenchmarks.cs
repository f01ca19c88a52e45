using Movra.Engine;
using Movra.Engine.Drawing;
using Movra.Game;

namespace Movra.Benchmarks.Ui;

/// <summary>From the call that opens a screen to its first picture; it should take less than one frame.</summary>
public static class ScreenBenchmarks
{
    private const string Screen = "SelectLanguageUI";

    public static void Run()
    {
        if (!WindowHost.HasDisplay)
        {
            Console.WriteLine("screens: no display");
            return;
        }
        using var window = new WindowHost(new WindowOptions());
        GlobalManager.Launch(state: null);
        LocalizationMgr.instance.Start();
        Open("idle frame", static () => { });
        Open("cached screen", static () => UIMgr.instance.ShowUI(Screen));
        Open("new screen", static () =>
        {
            UIMgr.instance.ResetAllUI();
            UIMgr.instance.ShowUI(Screen);
        });

        void Open(string what, Action open) => Benchmark.Time(what, () =>
        {
            open();
            window.Game.Frame(1 / 60f);
        }, () =>
        {
            UIMgr.instance.CloseUI(Screen);
            window.Game.Frame(1 / 60f);
        });
    }
}
