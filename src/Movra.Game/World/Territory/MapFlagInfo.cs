namespace Movra.Game;

/// <summary>An alliance's claim to the land around its fort, flag or wonder.</summary>
/// <param name="time">When the claim was made. The earliest claim to a cell owns it.</param>
/// <param name="colorId">The colour that the alliance chose in the ancient realm, or null.</param>
public readonly record struct MapFlagInfo(
    string gid, int time, int gKid, bool isActivity, bool isWonder, string gImg, string createGName,
    string createGSName, string? colorId);
