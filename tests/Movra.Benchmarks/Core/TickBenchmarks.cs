using Movra.Engine;
using Movra.Game;

namespace Movra.Benchmarks.Core;

/// <summary>What runs all the time: events and the steps of battle components.</summary>
public static class TickBenchmarks
{
    private const int Listeners = 1000;

    public static void Run()
    {
        using var host = new GameHost();
        new SceneObject("clock").AddComponent<BattleTimeMgr>();
        var bus = new SceneObject("bus").AddComponent<EventController>();
        var heard = 0;
        var calls = new Action[Listeners];
        for (var i = 0; i < Listeners; i++)
        {
            var number = i;
            bus.SetEventListener("property_change.lord", bus, _ => heard += number);
            calls[i] = () => heard += number;
        }
        Benchmark.Compare("event with 1000 listeners, to calling them",
            () => bus.FireEvent("property_change.lord", JsonTree.Empty), () =>
            {
                foreach (var call in calls)
                    call();
            });
        Benchmark.Time("1000 events that nobody hears", () =>
        {
            for (var i = 0; i < 1000; i++)
                bus.FireEvent("property_change.user_info.score.G", JsonTree.Empty);
        });

        // Ten against ten with sixteen components each.
        var components = Enumerable.Range(0, 320).Select(i => new SceneObject("unit").AddComponent<Idle>()).ToArray();
        Benchmark.Time("battle step of 320 idle components", () =>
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

    private sealed class Idle : XBattleSmartBehaviour;
}
