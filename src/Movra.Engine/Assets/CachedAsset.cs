namespace Movra.Engine.Assets;

/// <summary>
/// A place in the store's cache. It holds its asset until the store lets go of what is unused; from then on only as
/// long as someone else does, or until it is asked for again.
/// </summary>
internal sealed class CachedAsset
{
    private Asset? _held;
    private WeakReference<Asset>? _seen;

    /// <summary>The state of the store's sources in which there was no such asset.</summary>
    public int MissingSince { get; set; } = -1;

    public Asset? Value
    {
        get
        {
            if (_held is { IsDestroyed: false } held)
                return held;
            return _held = Seen;
        }
        set
        {
            _held = value;
            _seen = value is null ? null : new WeakReference<Asset>(value);
        }
    }

    /// <summary>The asset, without taking hold of it again.</summary>
    public Asset? Seen => _seen != null && _seen.TryGetTarget(out var seen) && !seen.IsDestroyed ? seen : null;

    /// <summary>False when nobody else holds the asset either.</summary>
    public bool LetGo()
    {
        _held = null;
        return Seen is not null;
    }
}
