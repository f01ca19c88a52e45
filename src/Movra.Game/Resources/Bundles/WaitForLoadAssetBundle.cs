namespace Movra.Game;

/// <summary>Loads a bundle of assets, after the bundles that it depends on.</summary>
public sealed class WaitForLoadAssetBundle(string root, JsonTree record) : IWaitForLoadAssetBundle(root, record)
{
    private readonly List<IWaitForLoadAssetBundle> m_deps = [];
    private BundleRequest? m_www;
    private AssetBundle? m_bundle;

    public override float progress => state switch
    {
        STATE.LOADING => m_www?.Progress ?? 0,
        STATE.LOADED => 1,
        _ => 0,
    };

    public override T? LoadAsset<T>(string name) where T : class =>
        m_bundle?.Load<T>(Path.GetFileNameWithoutExtension(name));

    public override IEnumerator StartLoad()
    {
        state = STATE.LOADING;
        FireDownloadEvent(AssetBundleManager.ABStartDownloadEventName);
        foreach (var name in bundleInfo.GetStringList("deps_bundle"))
        {
            // Skip circular dependencies: the bundles would wait for each other forever.
            if (DependsOn(name, resName, []))
                continue;
            if (AssetBundleManager.instance.LoadAssetBundleAsync(name) is not { } dependency)
                continue;
            dependency.IncRef();
            m_deps.Add(dependency);
        }
        // Continue even if a dependency has failed, because the other assets can still be used.
        while (m_deps.Exists(static d => !d.isLoadOver))
            yield return null;
        Log.Info("Loading Bundle:" + resourceDownUrl);
        m_www = new BundleRequest(resourceDownUrl, hash, fileSize);
        yield return m_www;
        m_bundle = m_www.Bundle;
        if (m_bundle != null)
        {
            state = STATE.LOADED;
            FireDownloadEvent(AssetBundleManager.ABStartDownloadSuccessEventName);
            Log.Info("DownLoad Bundle OK!" + resName);
        }
        else
        {
            Fail(m_www.Error);
            FireDownloadEvent(AssetBundleManager.ABStartDownloadErrorEventName);
            GlobalManager.LogError("DownLoad Bundle Error!" + resName + error);
        }
        m_www = null;
    }

    public override void Dispose()
    {
        foreach (var dependency in m_deps)
            dependency.DecRef();
        m_deps.Clear();
        if (m_bundle == null)
            return;
        Log.Info("unload bundle " + resName);
        m_bundle.Unload();
        m_bundle = null;
    }

    private static bool DependsOn(string bundle, string other, HashSet<string> seen) => bundle == other
        || (seen.Add(bundle) && ResourceManager.GetBundleInfo(bundle) is { } info
            && info.GetStringList("deps_bundle").Exists(name => DependsOn(name, other, seen)));

    private void FireDownloadEvent(string name) =>
        GlobalManager.instance.eventService.FireEvent(name, JsonTree.Create("path", resName));
}
