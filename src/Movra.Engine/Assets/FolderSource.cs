namespace Movra.Engine.Assets;

/// <summary>
/// The files in a folder and its subfolders. Letter case in paths doesn't matter. Files added after the first access
/// aren't found.
/// </summary>
public sealed class FolderSource(string folder) : IAssetSource
{
    private readonly Lazy<Dictionary<string, string>> _files = new(() => List(Path.GetFullPath(folder)));

    public byte[]? Read(string file) => _files.Value.TryGetValue(file, out var path) ? File.ReadAllBytes(path) : null;

    private static Dictionary<string, string> List(string root)
    {
        var files = new Dictionary<string, string>(StringComparer.OrdinalIgnoreCase);
        if (Directory.Exists(root))
            foreach (var path in Directory.EnumerateFiles(root, "*", SearchOption.AllDirectories))
                files[Path.GetRelativePath(root, path).Replace('\\', '/')] = path;
        return files;
    }
}
