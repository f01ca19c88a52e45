using System.Numerics;

namespace Movra.Engine.Widgets;

/// <summary>One of the many sprites of a <see cref="SpriteLayer"/>.</summary>
/// <param name="Image">Its name in the batch's atlas.</param>
/// <param name="Position">Where its pivot stands, in the batch's space.</param>
public readonly record struct SpriteInstance(string Image, Vector2 Position, float Width, float Height)
{
    public Color Color { get; init; } = Color.White;

    /// <summary>From (0, 0) at its lower left corner to (1, 1); it turns about that.</summary>
    public Vector2 Pivot { get; init; } = new(0.5f, 0.5f);

    /// <summary>Degrees, counter-clockwise.</summary>
    public float Turn { get; init; }

    public SpriteKind Kind { get; init; }

    public SpriteFlip Flip { get; init; }

    public bool IsVisible { get; init; } = true;
}
