namespace Movra.Game;

/// <summary>The claim of a fort, flag or wonder.</summary>
/// <param name="time">When it was set: the earliest claim owns a cell.</param>
/// <param name="colorId">The colour that the alliance chose in the ancient realm, or null.</param>
public readonly record struct MapFlagInfo(
    string gid, int time, int gKid, bool isActivity, bool isWonder, string gImg, string createGName,
    string createGSName, string? colorId);
