namespace Movra.Game;

/// <summary>A straight part of a march's route. Positions are on the map's plane.</summary>
/// <param name="needTime">The seconds from the march's start to the end of this segment.</param>
/// <param name="pathTime">The seconds that this segment takes.</param>
public readonly record struct MarchSegment(Vector2 startPos, Vector2 endPos, int needTime, int pathTime);
