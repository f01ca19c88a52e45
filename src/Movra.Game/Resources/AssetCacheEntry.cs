namespace Movra.Game;

/// <summary>A cached asset, and the game time at which it was last requested.</summary>
internal sealed class AssetCacheEntry(Asset? obj)
{
    public Asset? obj { get; } = obj;

    public double touchTime { get; set; } = Time.Now;
}
