namespace Movra.Game;

/// <summary>
/// Shows how many objects of each type are loaded. At the start, creates and destroys a figure; if parts of the figure
/// remain, there is a leak.
/// </summary>
public sealed class DetectLeaks : Component
{
    /// <summary>Logs the path of each scene object, from the object up to its root.</summary>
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

    private static IEnumerable<object> LoadedObjects() => DebugInfo.AllObjects()
        .SelectMany(static o => o.Components.Append<object>(o)).Concat(AssetStore.Current.LoadedAssets);

    private static IEnumerator CollectAndPrint()
    {
        AssetStore.Current.UnloadUnused();
        GC.Collect();
        yield return Wait.EndOfFrame;
        PrintMemory(DebugInfo.AllObjects());
    }

    private IEnumerator Count()
    {
        while (true)
        {
            yield return Wait.RealSeconds(0.5f);
            Object.Need<Label>().Text =
                string.Join("    ", LoadedObjects().CountBy(static loadedObject => loadedObject.GetType().Name)
                .OrderByDescending(static group => group.Key, StringComparer.Ordinal)
                .Select(static group => $"{group.Key}: {group.Value}"));
        }
    }
}
