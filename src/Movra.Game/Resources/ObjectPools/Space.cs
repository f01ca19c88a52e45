namespace Movra.Game;

/// <summary>What a position is relative to.</summary>
public enum Space
{
    World,
    Self,
}
