namespace Movra.Engine.Assets;

/// <summary>A file from which an asset is read.</summary>
/// <param name="Path">The resource path, without extension.</param>
/// <param name="Extension">In lower case, with its dot.</param>
public sealed record AssetFile(AssetStore Store, string Path, string Extension, byte[] Bytes)
{
    public override string ToString() => Path + Extension;
}
