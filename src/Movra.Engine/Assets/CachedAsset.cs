namespace Movra.Engine.Assets;

/// <summary>
/// An entry in the cache of the <see cref="AssetStore"/>. It keeps its asset in memory until <see
/// cref="ReleaseReference"/> is called. After that, the asset remains only while something else uses it, or if it is
/// requested again.
/// </summary>
internal sealed class CachedAsset
{
    private Asset? _strongReference;
    private WeakReference<Asset>? _weakReference;

    /// <summary>
    /// The version of the store's sources in which the asset was not found, or -1. The asset is only searched for again
    /// after the sources have changed.
    /// </summary>
    public int MissingSince { get; set; } = -1;

    public Asset? Value
    {
        get
        {
            if (_strongReference is { IsDestroyed: false } asset)
                return asset;
            return _strongReference = ValueInMemory;
        }
        set
        {
            _strongReference = value;
            _weakReference = value is null ? null : new WeakReference<Asset>(value);
        }
    }

    /// <summary>
    /// The asset if it is still in memory. Unlike <see cref="Value"/>, reading this doesn't keep it there.
    /// </summary>
    public Asset? ValueInMemory =>
        _weakReference != null && _weakReference.TryGetTarget(out var asset) && !asset.IsDestroyed ? asset : null;

    /// <summary>Stops keeping the asset in memory. Returns false if it is already gone.</summary>
    public bool ReleaseReference()
    {
        _strongReference = null;
        return ValueInMemory is not null;
    }
}
