namespace Movra.Engine.Widgets;

/// <summary>How a sprite covers its widget.</summary>
public enum SpriteKind
{
    /// <summary>Sliced when the sprite has borders, simple otherwise.</summary>
    Auto,
    Simple,

    /// <summary>The corners keep their size, the edges and the middle stretch.</summary>
    Sliced,
    Tiled,

    /// <summary>Only a part is shown: see <see cref="Sprite.FillAmount"/>.</summary>
    Filled,

    /// <summary>Simple, without the empty corners of a tile that stands on its tip: half the pixels to draw.</summary>
    Diamond,
}
