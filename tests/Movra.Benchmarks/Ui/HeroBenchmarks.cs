using System.Diagnostics;
using Movra.Engine;
using Movra.Engine.Drawing;
using Movra.Game;
using Movra.Shot;

namespace Movra.Benchmarks.Ui;

/// <summary>
/// Measures how long the list of all heroes and a hero's screen take to open, which should be less than 50 ms the first
/// time. Also measures switching to the next hero, which shouldn't stutter. Drawing is switched off, because without a
/// graphics card it takes more than 50 ms by itself.
/// </summary>
public static class HeroBenchmarks
{
    private const float FrameSeconds = 1 / 60f;

    public static void Run()
    {
        if (!WindowHost.HasDisplay)
        {
            Console.WriteLine("heroes: no display");
            return;
        }
        using var game = new SampleGame(new WindowOptions());
        game.Show("UIMainUI");
        GlobalManager.mainCamera!.Enabled = false;
        var ids = ConfigManager.Table("hero").GetKeys();
        foreach (var id in ids)
            GlobalManager.main_actor!.GetHeroController().AddHeroData(JsonTree.Create("id", id, "star", 5));
        // Preloads the heroes' screens, as the game does when the city opens.
        HeroAssets.PreloadScreens().Wait();
        game.RunFrames(60);

        var mainThreadTime = 0.0;
        MeasureOpening("AllHeroListUI", UIAllHeroList.Show);
        MeasureOpening("HeroUI", () => UIHero.Show(ids[0], ids, true));

        UIHero.Show(ids[0], ids, true);
        game.RunFrames(2);
        var screen = UIMgr.instance.GetUI("HeroUI")!.Need<UIHero>();
        var times = ids.Skip(1).Select(_ => Time(() => screen.ChangeHero(1))).Order().ToList();
        Console.WriteLine(FormattableString.Invariant(
            $"step to the next hero: {times[times.Count / 2]:F1} ms usually, {times[^1]:F1} at worst"));

        void MeasureOpening(string name, Action show)
        {
            var (first, firstMainThreadTime) = (TimeNewScreen(), mainThreadTime);
            var repeated = Enumerable.Range(0, 20).Min(_ => TimeNewScreen());
            Console.WriteLine(
                $"{name}: {first:F1} ms the first time ({firstMainThreadTime:F1} ms on the main thread), "
                + $"{repeated:F1} ms at best when it is created again");

            double TimeNewScreen()
            {
                var time = Time(show);
                UIMgr.instance.DestoryUI(UIMgr.instance.FindUI(name)!.Need<XUI>());
                game.RunFrames(1);
                return time;
            }
        }

        double Time(Action action)
        {
            SceneRenderer.Current.IsEnabled = false;
            var (start, threadTimeBefore) = (Stopwatch.GetTimestamp(), ThreadTime.Milliseconds);
            action();
            // A new screen starts in the frame after it was created.
            GameHost.Current.RunFrame(FrameSeconds);
            GameHost.Current.RunFrame(FrameSeconds);
            var time = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            mainThreadTime = ThreadTime.Milliseconds - threadTimeBefore;
            SceneRenderer.Current.IsEnabled = true;
            game.RunFrames(1);
            return time;
        }
    }
}
