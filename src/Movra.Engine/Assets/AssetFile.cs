namespace Movra.Engine.Assets;

/// <summary>The contents and path of a file from which an asset is read.</summary>
/// <param name="Path">The resource path, without extension.</param>
/// <param name="Extension">The extension in lower case with its dot, such as ".png".</param>
public sealed record AssetFile(AssetStore Store, string Path, string Extension, byte[] Bytes)
{
    public override string ToString() => Path + Extension;
}
