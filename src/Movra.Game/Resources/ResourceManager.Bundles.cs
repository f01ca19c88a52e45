namespace Movra.Game;

// What the server's manifests tell: which bundle holds an asset, and where each bundle lies.
public partial class ResourceManager
{
    private static readonly Dictionary<string, string> m_bundleIndex = [];
    private static readonly Dictionary<string, JsonTree?> m_bundleMap = [];

    /// <summary>The bundle that holds an asset; empty when none does. Only the last part of the path counts.</summary>
    public static string GetBundleNameByResPath(string path) =>
        m_bundleIndex.GetValueOrDefault(Path.GetFileNameWithoutExtension(path), "");

    /// <summary>A bundle's "file", "hash", "size" and "deps_bundle"; null for an unknown one.</summary>
    public static JsonTree? GetBundleInfo(string bundle_name) => m_bundleMap.GetValueOrDefault(bundle_name);

    /// <summary>The bytes of several bundles together.</summary>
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
