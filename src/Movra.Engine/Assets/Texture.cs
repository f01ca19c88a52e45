namespace Movra.Engine.Assets;

/// <summary>A picture. Without a window it still knows its size and, when kept, its pixels.</summary>
public partial class Texture : Asset
{
    public int Width { get; protected set; }

    public int Height { get; protected set; }
}
