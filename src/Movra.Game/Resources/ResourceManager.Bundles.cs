namespace Movra.Game;

// The data from the server's manifests: which bundle contains an asset, and the file of each bundle.
public partial class ResourceManager
{
    private static readonly Dictionary<string, string> m_bundleIndex = [];
    private static readonly Dictionary<string, JsonTree?> m_bundleMap = [];

    /// <summary>
    /// Returns the name of the bundle that contains an asset; empty if none does. Only the last part of the path
    /// counts, without its extension.
    /// </summary>
    public static string GetBundleNameByResPath(string path) =>
        m_bundleIndex.GetValueOrDefault(Path.GetFileNameWithoutExtension(path), "");

    /// <summary>Returns a bundle's "file", "hash", "size" and "deps_bundle"; null for an unknown bundle.</summary>
    public static JsonTree? GetBundleInfo(string bundle_name) => m_bundleMap.GetValueOrDefault(bundle_name);

    /// <summary>Returns the total size of several bundles in bytes.</summary>
    public static int GetTotalSize(List<string> bundles) =>
        bundles.Sum(static name => GetBundleInfo(name)?.GetInt("size") ?? 0);

    private static bool IsManifest(JsonTree? tree) =>
        tree is not null && tree.IsSubJsonTree("index") && tree.IsSubJsonTree("bundles");

    internal static void ApplyManifest(JsonTree manifest)
    {
        foreach (var (key, bundle) in manifest.GetSubJsonTree("index")!)
            m_bundleIndex[key] = Convert.ToString(bundle, CultureInfo.InvariantCulture) ?? "";
        foreach (var (name, record) in manifest.GetSubJsonTree("bundles")!)
            m_bundleMap[name] = record as JsonTree;
    }
}
