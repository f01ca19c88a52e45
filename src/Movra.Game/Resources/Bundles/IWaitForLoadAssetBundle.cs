namespace Movra.Game;

/// <summary>Brings a content bundle. It stays loaded while anybody holds a reference.</summary>
public abstract class IWaitForLoadAssetBundle(string root, JsonTree record) : IWaitForLoad, IDisposable
{
    public int refCount { get; private set; }

    /// <summary>When it was made or last referenced, in game time.</summary>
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

    /// <summary>Whether it can be had without the server.</summary>
    public bool IsCached() => WebService.Current.Cache.Has(resourceDownUrl, hash);

    /// <summary>An asset by the last part of its path; null while nothing is loaded.</summary>
    public abstract T? LoadAsset<T>(string name) where T : Asset;

    /// <summary>Unloads the bundle; what was taken from it stays valid.</summary>
    public abstract void Dispose();
}
