namespace Movra.Game;

/// <summary>
/// Loads one asset, and first the bundle that contains it. If the asset is missing, the loader succeeds without an
/// object.
/// </summary>
public sealed class WaitForLoadAsset<T>(string path) : IWaitForLoad, IDisposable where T : Asset
{
    private IWaitForLoadAssetBundle? m_bundleAsync;
    private T? m_obj;

    public string resPath => path;

    public override float progress => state == STATE.LOADING ? (m_bundleAsync?.progress ?? 0) / 2 : base.progress;

    internal override string? assetPath => path;

    public T? GetObject() => m_obj;

    public override IEnumerator StartLoad()
    {
        state = STATE.LOADING;
        if (AssetBundleManager.instance.LoadBundleOfAsset(path) is { } loader)
        {
            m_bundleAsync = loader;
            loader.IncRef();
            if (!loader.isLoadOver)
                yield return loader;
        }
        m_obj = ResourceManager.Load<T>(path);
        state = STATE.LOADED;
    }

    /// <summary>
    /// Releases the bundle, and forgets the asset. Code that already uses the asset can go on using it.
    /// </summary>
    public void Dispose()
    {
        m_bundleAsync?.DecRef();
        m_bundleAsync = null;
        m_obj = null;
    }
}
