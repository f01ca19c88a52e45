namespace Movra.Packer;

/// <summary>
/// The files of the content folder and their paths in the game. Folders whose names begin with a capital letter, except
/// "UI", only group files by system and feature, and aren't part of these paths.
/// </summary>
public sealed class ContentFiles(string contentFolder)
{
    private const string ScreensFolder = "UI";

    // Folders whose files aren't copied to the output.
    private static readonly HashSet<string> s_uncopiedFolders =
        ["art", "maps", "sounds", "tables", "texts", "node_modules",
        "bin", "obj"];

    /// <summary>The files that are copied unchanged, by their packed paths.</summary>
    public ILookup<string, string> CopiedFiles => field ??= Directory.EnumerateDirectories(contentFolder)
        .Select(folder => Path.GetFileName(folder)).Where(folder => !s_uncopiedFolders.Contains(folder))
        .Order(StringComparer.Ordinal)
        .SelectMany(folder => FindFiles(folder, "*")).Where(file => !IsSample(file))
        .ToLookup(PackedPathOf, StringComparer.OrdinalIgnoreCase);

    public List<string> FindFiles(string folder, string pattern)
    {
        var path = Path.Combine(contentFolder, folder);
        return Directory.Exists(path)
            ? [.. Directory.EnumerateFiles(path, pattern, SearchOption.AllDirectories).Order(StringComparer.Ordinal)]
            : [];
    }

    public string PackedPathOf(string file)
    {
        var segments = RelativePathOf(file).Split('/');
        return string.Join('/',
            segments[..^1].Where(folder => folder == ScreensFolder || !char.IsUpper(folder[0])).Append(segments[^1]));
    }

    /// <summary>Returns the file in the content folder that a packed file was copied from.</summary>
    public string SourceOf(string path) => CopiedFiles[path].FirstOrDefault() ?? Path.Combine(contentFolder, path);

    public string RelativePathOf(string file) => Path.GetRelativePath(contentFolder, file).Replace('\\', '/');

    private bool IsSample(string file) =>
        Path.GetExtension(file) == ".json" && RelativePathOf(file).Split('/') is [ScreensFolder, _, _, ..];
}
