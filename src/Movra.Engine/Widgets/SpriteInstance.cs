using System.Numerics;

namespace Movra.Engine.Widgets;

/// <summary>One of the many sprites of a <see cref="SpriteLayer"/>.</summary>
/// <param name="Image">The sprite's name in the layer's atlas.</param>
/// <param name="Position">The position of the sprite's pivot, in the layer's space.</param>
public readonly record struct SpriteInstance(string Image, Vector2 Position, float Width, float Height)
{
    public Color Color { get; init; } = Color.White;

    /// <summary>
    /// The point of the sprite that lies at <see cref="Position"/> and about which it is rotated, from (0, 0) at the
    /// lower left corner to (1, 1) at the upper right one.
    /// </summary>
    public Vector2 Pivot { get; init; } = new(0.5f, 0.5f);

    /// <summary>The rotation in degrees, counter-clockwise.</summary>
    public float Rotation { get; init; }

    public SpriteKind Kind { get; init; }

    public SpriteFlip Flip { get; init; }

    public bool IsVisible { get; init; } = true;
}
