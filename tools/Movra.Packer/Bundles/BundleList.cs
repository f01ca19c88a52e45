using System.Text.Json;

namespace Movra.Packer.Bundles;

/// <summary>
/// The assets that don't ship with the program but are downloaded when they are needed: <c>"theme":
/// ["atlases/ThemeAtlas"]</c> lists what a bundle holds by the beginnings of resource paths.
/// </summary>
public sealed class BundleList
{
    /// <summary>Where they lie until they are bundled.</summary>
    public const string Folder = "bundled/";

    private const string BuiltIn = "builtin/";

    private readonly Dictionary<string, string[]> _bundles;

    public BundleList(string file)
    {
        Text = File.Exists(file) ? File.ReadAllText(file) : "{}";
        _bundles = JsonSerializer.Deserialize<Dictionary<string, string[]>>(Text)!;
    }

    public string Text { get; }

    public IReadOnlyCollection<string> Names => _bundles.Keys;

    public string Place(string file)
    {
        if (file.StartsWith(BuiltIn, StringComparison.Ordinal))
            foreach (var (name, paths) in _bundles)
                if (paths.Any(p => file.AsSpan(BuiltIn.Length).StartsWith(p, StringComparison.Ordinal)))
                    return $"{Folder}{name}/{file[BuiltIn.Length..]}";
        return file;
    }
}
