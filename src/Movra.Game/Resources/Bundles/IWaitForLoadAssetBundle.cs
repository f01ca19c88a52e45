namespace Movra.Game;

/// <summary>Loads a content bundle. The bundle stays loaded while anything holds a reference to it.</summary>
public abstract class IWaitForLoadAssetBundle(string root, JsonTree record) : IWaitForLoad, IDisposable
{
    public int refCount { get; private set; }

    /// <summary>The game time at which the loader was created or last referenced.</summary>
    public double lastAccessTime { get; private set; } = Time.Now;

    public JsonTree bundleInfo => record;

    public string resName { get; } = record.GetString("name");

    public string resourceDownUrl { get; } = $"{root}/{record.GetString("file")}";

    public int fileSize => record.GetInt("size");

    protected string hash { get; } = record.GetString("hash");

    public void IncRef()
    {
        refCount++;
        lastAccessTime = Time.Now;
    }

    public void DecRef() => refCount--;

    /// <summary>Whether the bundle is in the cache, so that it needn't be downloaded.</summary>
    public bool IsCached() => WebService.Current.Cache.Has(resourceDownUrl, hash);

    /// <summary>
    /// Returns an asset by the last part of its path; null if the bundle isn't loaded or doesn't contain it.
    /// </summary>
    public abstract T? LoadAsset<T>(string name) where T : Asset;

    /// <summary>Unloads the bundle. Assets taken from it stay valid.</summary>
    public abstract void Dispose();
}
