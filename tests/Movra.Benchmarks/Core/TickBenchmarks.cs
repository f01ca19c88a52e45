using Movra.Engine;
using Movra.Game;

namespace Movra.Benchmarks.Core;

/// <summary>Measures code that runs all the time: events and the steps of battle components.</summary>
public static class TickBenchmarks
{
    private const int Listeners = 1000;

    public static void Run()
    {
        using var host = new GameHost();
        new SceneObject("clock").AddComponent<BattleTimeMgr>();
        var bus = new SceneObject("bus").AddComponent<EventController>();
        var sum = 0;
        var calls = new Action[Listeners];
        for (var i = 0; i < Listeners; i++)
        {
            var index = i;
            bus.SetEventListener("property_change.lord", bus, _ => sum += index);
            calls[i] = () => sum += index;
        }
        Benchmark.PrintRatio("event with 1000 listeners, against direct calls",
            () => bus.FireEvent("property_change.lord", JsonTree.Empty), () =>
            {
                foreach (var call in calls)
                    call();
            });
        Benchmark.PrintShortestTime("1000 events without listeners", () =>
        {
            for (var i = 0; i < 1000; i++)
                bus.FireEvent("property_change.user_info.score.G", JsonTree.Empty);
        });

        // A battle of 10 against 10 has 320 components if each fighter has 16.
        var components =
            Enumerable.Range(0, 320).Select(i => new SceneObject("unit").AddComponent<IdleComponent>()).ToArray();
        Benchmark.PrintShortestTime("battle step of 320 idle components", () =>
        {
            foreach (var component in components)
                component.ManualUpdate();
            foreach (var component in components)
                component.ManualStartStepRoutine();
            foreach (var component in components)
                component.ManualLateUpdate();
            foreach (var component in components)
                component.ManualCallOnTheFrameEnd();
            BattleTimeMgr.instance.ManualUpdate();
        });
    }

    private sealed class IdleComponent : XBattleSmartBehaviour;
}
