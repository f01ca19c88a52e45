namespace Movra.Engine.Assets;

/// <summary>A typeface with the faces that stand in for the glyphs it lacks.</summary>
public partial class Font : Asset
{
    public Font(AssetFile file) => Decode(file);

    partial void Decode(AssetFile file);
}
