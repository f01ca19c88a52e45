/*
 * Selects the axes along which a sprite is mirrored, as combinable bits.
 */
namespace Movra.Engine.Widgets;

[Flags]
public enum SpriteFlip
{
    None = 0,
    Horizontal = 1,
    Vertical = 2,
    Both = 3,
}
