namespace Movra.Engine.Assets;

/// <summary>
/// A downloaded archive of assets. While it is loaded, the store finds them by their resource paths too; what was taken
/// from it stays valid afterwards.
/// </summary>
public sealed class AssetBundle
{
    private readonly AssetStore _store = AssetStore.Current;
    private readonly ZipSource _files;
    private readonly ILookup<string, string> _paths;

    /// <summary>Opens an archive; throws an <see cref="InvalidDataException"/> for anything else.</summary>
    public AssetBundle(byte[] zip)
    {
        _files = new ZipSource(zip);
        _paths = _files.Paths.ToLookup(p => Path.GetFileName(p), StringComparer.OrdinalIgnoreCase);
        _store.Mount(_files);
    }

    /// <summary>An asset by its file's bare name, without folder and extension.</summary>
    public T? Load<T>(string name) where T : Asset
    {
        foreach (var extension in AssetKind.ExtensionsOf(typeof(T)))
            if (_paths[name + extension].FirstOrDefault() is { } path)
                return _store.Load<T>(path[..^extension.Length]);
        return null;
    }

    public void Unload()
    {
        _store.Unmount(_files);
        _files.Dispose();
    }
}
