namespace Movra.Game;

/// <summary>An alliance's claim to the land around its fort, flag or wonder.</summary>
/// <param name="time">When the claim was made. If claims overlap, the earliest one decides who owns the cell.</param>
/// <param name="colorId">The colour that the alliance chose in the ancient realm; null if it chose none.</param>
public readonly record struct MapFlagInfo(
    string gid, int time, int gKid, bool isActivity, bool isWonder, string gImg, string createGName,
    string createGSName, string? colorId);
