namespace Movra.Game;

/// <summary>A straight piece of a march's way, in points of the map.</summary>
/// <param name="needTime">The seconds from the march's start to this piece's end.</param>
/// <param name="pathTime">The seconds that it takes.</param>
public readonly record struct MarchSegment(Vector2 startPos, Vector2 endPos, int needTime, int pathTime);
