namespace Movra.Packer;

/// <summary>
/// The files of the content folder and their paths in the game. Folders whose names begin with a capital letter, except
/// "UI", only group files by system and feature, and aren't part of these paths.
/// </summary>
public sealed class ContentFiles(string content)
{
    private const string Screens = "UI";

    // Folders whose files aren't copied to the output. The files of all other folders are.
    private static readonly HashSet<string> s_unshippedFolders =
        ["art", "maps", "sounds", "tables", "texts", "node_modules",
        "bin", "obj"];

    /// <summary>The files that are copied unchanged, by their packed path.</summary>
    public ILookup<string, string> Shipped => field ??= Directory.EnumerateDirectories(content)
        .Select(folder => Path.GetFileName(folder)).Where(folder => !s_unshippedFolders.Contains(folder))
        .Order(StringComparer.Ordinal)
        .SelectMany(folder => FindFiles(folder, "*")).Where(file => !IsSample(file))
        .ToLookup(PackedPathOf, StringComparer.OrdinalIgnoreCase);

    public List<string> FindFiles(string folder, string pattern)
    {
        var path = Path.Combine(content, folder);
        return Directory.Exists(path)
            ? [.. Directory.EnumerateFiles(path, pattern, SearchOption.AllDirectories).Order(StringComparer.Ordinal)]
            : [];
    }

    public string PackedPathOf(string file)
    {
        var steps = Relative(file).Split('/');
        return string.Join('/',
            steps[..^1].Where(folder => folder == Screens || !char.IsUpper(folder[0])).Append(steps[^1]));
    }

    /// <summary>Returns the file in the content folder that a packed file was copied from.</summary>
    public string SourceOf(string path) => Shipped[path].FirstOrDefault() ?? Path.Combine(content, path);

    public string Relative(string file) => Path.GetRelativePath(content, file).Replace('\\', '/');

    private bool IsSample(string file) =>
        Path.GetExtension(file) == ".json" && Relative(file).Split('/') is [Screens, _, _, ..];
}
