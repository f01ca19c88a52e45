namespace Movra.Game;

/// <summary>As its base, for the start of the program: tells how many have come.</summary>
public sealed class WaitForDownloadAssetBundles(List<string> names) : WaitForLoadAssetBundles(names)
{
    public override string loading_desc =>
        IsAllCached() ? $"{base.loading_desc} {curFileName()}" :
        count == 0 ? "" :
        $"{base.loading_desc} ({finished}/{count})";
}
