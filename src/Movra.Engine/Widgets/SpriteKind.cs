namespace Movra.Engine.Widgets;

/// <summary>How a sprite fills its widget.</summary>
public enum SpriteKind
{
    /// <summary>Sliced when the sprite has borders, simple otherwise.</summary>
    Auto,
    Simple,

    /// <summary>The corners keep their size, the edges and the middle stretch.</summary>
    Sliced,
    Tiled,

    /// <summary>Only a part of the sprite is shown: see <see cref="Sprite.FillAmount"/>.</summary>
    Filled,

    /// <summary>
    /// Only the diamond between the midpoints of the edges is drawn, for map tiles with empty corners. That halves the
    /// pixels to draw.
    /// </summary>
    Diamond,
}
