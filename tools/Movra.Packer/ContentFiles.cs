namespace Movra.Packer;

/// <summary>
/// The files of the content folder and the paths by which the game knows them. A folder whose name begins with a
/// capital letter, other than "UI", only sorts files by system and feature: it is no part of a path.
/// </summary>
public sealed class ContentFiles(string content)
{
    private const string Screens = "UI";

    // Everything else in the content folder ships as it is.
    private static readonly HashSet<string> s_sources = ["art", "maps", "sounds", "tables", "texts", "node_modules",
        "bin", "obj"];

    /// <summary>The files that ship unchanged, each after its packed path.</summary>
    public ILookup<string, string> Shipped => field ??= Directory.EnumerateDirectories(content)
        .Select(folder => Path.GetFileName(folder)).Where(folder => !s_sources.Contains(folder))
        .Order(StringComparer.Ordinal)
        .SelectMany(folder => In(folder, "*")).Where(file => !IsSample(file))
        .ToLookup(PathOf, StringComparer.OrdinalIgnoreCase);

    public List<string> In(string folder, string pattern)
    {
        var path = Path.Combine(content, folder);
        return Directory.Exists(path)
            ? [.. Directory.EnumerateFiles(path, pattern, SearchOption.AllDirectories).Order(StringComparer.Ordinal)]
            : [];
    }

    public string PathOf(string file)
    {
        var steps = Relative(file).Split('/');
        return string.Join('/',
            steps[..^1].Where(folder => folder == Screens || !char.IsUpper(folder[0])).Append(steps[^1]));
    }

    /// <summary>Where a packed file is written by hand.</summary>
    public string SourceOf(string path) => Shipped[path].FirstOrDefault() ?? Path.Combine(content, path);

    public string Relative(string file) => Path.GetRelativePath(content, file).Replace('\\', '/');

    private bool IsSample(string file) =>
        Path.GetExtension(file) == ".json" && Relative(file).Split('/') is [Screens, _, _, ..];
}
