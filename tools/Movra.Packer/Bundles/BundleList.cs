using System.Text.Json;

namespace Movra.Packer.Bundles;

/// <summary>
/// Lists the assets that clients download when they need them, because the program doesn't include them. <c>"theme":
/// ["atlases/ThemeAtlas"]</c> puts all files whose resource paths begin with "atlases/ThemeAtlas" into the bundle
/// "theme".
/// </summary>
public sealed class BundleList
{
    /// <summary>The output folder for the assets that go into bundles.</summary>
    public const string Folder = "bundled/";

    private const string BuiltIn = "builtin/";

    private readonly Dictionary<string, string[]> _bundles;

    public BundleList(string file)
    {
        SourceText = File.Exists(file) ? File.ReadAllText(file) : "{}";
        _bundles = JsonSerializer.Deserialize<Dictionary<string, string[]>>(SourceText)!;
    }

    public string SourceText { get; }

    public IReadOnlyCollection<string> Names => _bundles.Keys;

    public string OutputPathOf(string file)
    {
        if (file.StartsWith(BuiltIn, StringComparison.Ordinal))
            foreach (var (name, paths) in _bundles)
                if (paths.Any(p => file.AsSpan(BuiltIn.Length).StartsWith(p, StringComparison.Ordinal)))
                    return $"{Folder}{name}/{file[BuiltIn.Length..]}";
        return file;
    }
}
