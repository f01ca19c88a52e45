namespace Movra.Game;

/// <summary>A cached asset and when it was last asked for, in game time.</summary>
internal sealed class AssetCacheEntry(Asset? obj)
{
    public Asset? obj { get; } = obj;

    public double touchTime { get; set; } = Time.Now;
}
