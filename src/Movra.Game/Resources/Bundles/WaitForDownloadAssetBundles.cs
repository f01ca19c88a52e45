namespace Movra.Game;

/// <summary>
/// Loads several bundles at the start of the program. Its description says how many have been loaded.
/// </summary>
public sealed class WaitForDownloadAssetBundles(List<string> names) : WaitForLoadAssetBundles(names)
{
    public override string loading_desc =>
        IsAllCached() ? $"{base.loading_desc} {curFileName()}" :
        count == 0 ? "" :
        $"{base.loading_desc} ({finished}/{count})";
}
