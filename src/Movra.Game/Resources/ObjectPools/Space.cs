namespace Movra.Game;

/// <summary>Whether a position is relative to the world or to the object's parent.</summary>
public enum Space
{
    World,
    Self,
}
