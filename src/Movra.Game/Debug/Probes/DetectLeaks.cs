namespace Movra.Game;

/// <summary>
/// Counts all that is loaded by its type, in its label. It makes and drops a figure first, which must leave no trace.
/// </summary>
public sealed class DetectLeaks : Component
{
    /// <summary>Logs the path of every object.</summary>
    public static void PrintMemory(IEnumerable<EngineObject> objects)
    {
        foreach (var path in objects.OfType<SceneObject>().Select(PathOf).Order(StringComparer.Ordinal))
            Log.Info(path);

        static string PathOf(SceneObject o) => o.Parent == null ? o.Name : $"{o.Name}-{PathOf(o.Parent)}";
    }

    [Callable]
    public void Print() => StartRoutine(CollectAndPrint());

    protected override void OnStarted()
    {
        Destroy(GlobalManager.CreateTemplate(null, "models/figure/demon"));
        ResourceManager.Load<AudioClip>("sound/fx_roar");
        StartRoutine(Count());
    }

    private static IEnumerable<object> Loaded() => DebugInfo.Everything()
        .SelectMany(static o => o.Components.Append<object>(o)).Concat(AssetStore.Current.Loaded);

    private static IEnumerator CollectAndPrint()
    {
        AssetStore.Current.UnloadUnused();
        GC.Collect();
        yield return Wait.EndOfFrame;
        PrintMemory(DebugInfo.Everything());
    }

    private IEnumerator Count()
    {
        while (true)
        {
            yield return Wait.RealSeconds(0.5f);
            Object.Need<Label>().Text = string.Join("    ", Loaded().CountBy(static thing => thing.GetType().Name)
                .OrderByDescending(static kind => kind.Key, StringComparer.Ordinal)
                .Select(static kind => $"{kind.Key}: {kind.Value}"));
        }
    }
}
