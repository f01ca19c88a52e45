namespace Movra.Engine.Assets;

/// <summary>Files below a folder.</summary>
public sealed class FolderSource(string folder) : IAssetSource
{
    private readonly string _root = Path.GetFullPath(folder) + Path.DirectorySeparatorChar;

    public byte[]? Read(string file)
    {
        var path = Path.GetFullPath(Path.Combine(_root, file));
        // Paths come from servers and content too: nothing outside the folder is read.
        if (!path.StartsWith(_root, StringComparison.Ordinal) || !File.Exists(path))
            return null;
        return File.ReadAllBytes(path);
    }
}
