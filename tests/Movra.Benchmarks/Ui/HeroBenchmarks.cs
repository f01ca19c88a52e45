using System.Diagnostics;
using Movra.Engine;
using Movra.Engine.Drawing;
using Movra.Game;
using Movra.Shot;

namespace Movra.Benchmarks.Ui;

/// <summary>
/// The list with every hero and a hero's screen should open in less than 50 ms the first time, and a step to the next
/// hero shouldn't stutter. Only the game's own work counts: the device's drawing is left out, as without a graphics
/// card that alone takes longer.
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
        // As when the city has opened.
        HeroAssets.PreloadScreens().Wait();
        game.Play(60);

        var own = 0.0;
        Open("AllHeroListUI", UIAllHeroList.Show);
        Open("HeroUI", () => UIHero.Show(ids[0], ids, true));

        UIHero.Show(ids[0], ids, true);
        game.Play(2);
        var screen = UIMgr.instance.GetUI("HeroUI")!.Need<UIHero>();
        var steps = ids.Skip(1).Select(_ => Time(() => screen.ChangeHero(1))).Order().ToList();
        Console.WriteLine(FormattableString.Invariant(
            $"step to the next hero: {steps[steps.Count / 2]:F1} ms usually, {steps[^1]:F1} at worst"));

        void Open(string name, Action show)
        {
            var (first, firstOwn) = (TimeAnew(), own);
            var again = Enumerable.Range(0, 20).Min(_ => TimeAnew());
            Console.WriteLine(
                $"{name}: {first:F1} ms the first time ({firstOwn:F1} the main thread's), {again:F1} at best when made anew");

            double TimeAnew()
            {
                var time = Time(show);
                UIMgr.instance.DestoryUI(UIMgr.instance.FindUI(name)!.Need<XUI>());
                game.Play(1);
                return time;
            }
        }

        double Time(Action act)
        {
            SceneRenderer.Current.IsOn = false;
            var (start, before) = (Stopwatch.GetTimestamp(), ThreadTime.Milliseconds);
            act();
            // A screen starts in the frame after it was made.
            GameHost.Current.RunFrame(FrameSeconds);
            GameHost.Current.RunFrame(FrameSeconds);
            var time = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            own = ThreadTime.Milliseconds - before;
            SceneRenderer.Current.IsOn = true;
            game.Play(1);
            return time;
        }
    }
}
