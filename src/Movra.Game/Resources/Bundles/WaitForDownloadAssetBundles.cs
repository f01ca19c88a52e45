namespace Movra.Game;

/// <summary>
/// Loads several bundles at the start of the program. While they are being downloaded, the description says how many
/// are finished.
/// </summary>
public sealed class WaitForDownloadAssetBundles(List<string> names) : WaitForLoadAssetBundles(names)
{
    public override string loading_desc =>
        IsAllCached() ? $"{base.loading_desc} {curFileName()}" :
        count == 0 ? "" :
        $"{base.loading_desc} ({finished}/{count})";
}
