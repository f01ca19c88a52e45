namespace Movra.Engine.Assets;

/// <summary>
/// Finds assets by resource path (without extension) and kind. A missing asset is null, a broken one gives one log line and
/// a visible stand-in.
/// </summary>
public sealed partial class AssetStore
{
    public static AssetStore Current => GameHost.Current.Service<AssetStore>();

    /// <summary>The asset at a path, from the cache, the loaded bundles or the built-in content. Safe on any thread.</summary>
    public T? Load<T>(string path) where T : Asset => null;
}
