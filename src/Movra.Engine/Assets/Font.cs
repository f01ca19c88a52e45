namespace Movra.Engine.Assets;

/// <summary>A typeface with fallback fonts for the glyphs it lacks.</summary>
public partial class Font : Asset
{
    public Font(AssetFile file) => Decode(file);

    partial void Decode(AssetFile file);
}
