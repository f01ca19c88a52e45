namespace Movra.Game;

/// <summary>Loads assets of several types into the cache.</summary>
public sealed class WaitForPreLoadAssets(Dictionary<string, WaitForLoadLevel.enProloadTypes> assets)
    : IWaitForLoad, IDisposable
{
    private readonly List<IWaitForLoad> m_deps = [];

    public int finished { get; private set; }

    public int count => m_deps.Count;

    public override float progress =>
        state != STATE.LOADING ? base.progress :
        m_deps.Count == 0 ? 0 :
        m_deps.Average(static d => d.progress);

    public override string loading_desc => Localization.Get("s_loading_bundles");

    public override IEnumerator StartLoad()
    {
        state = STATE.LOADING;
        foreach (var (path, kind) in assets)
        {
            switch (kind)
            {
                case WaitForLoadLevel.enProloadTypes.Template: Add<Template>(path); break;
                case WaitForLoadLevel.enProloadTypes.AudioClip: Add<AudioClip>(path); break;
                case WaitForLoadLevel.enProloadTypes.Material: Add<Material>(path); break;
                case WaitForLoadLevel.enProloadTypes.Texture: Add<Texture>(path); break;
                default: GlobalManager.LogError($"{path} can't be preloaded as {kind}"); break;
            }
        }
        while ((finished = m_deps.Count(static d => d.isLoadOver)) < m_deps.Count)
            yield return null;
        state = STATE.LOADED;
    }

    public void Dispose()
    {
        foreach (var loader in m_deps)
            ((IDisposable)loader).Dispose();
        m_deps.Clear();
    }

    private void Add<T>(string path) where T : Asset
    {
        if (ResourceManager.IsAssetCache<T>(path))
            return;
        var loader = new WaitForLoadAsset<T>(path);
        ResourceManager.ScheduleWaitForRequest(loader);
        m_deps.Add(loader);
    }
}
