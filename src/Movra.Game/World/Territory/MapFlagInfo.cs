namespace Movra.Game;

/// <summary>An alliance's claim to the land around its fort, flag or wonder.</summary>
/// <param name="time">When the claim was made. If claims overlap, the earliest one decides who owns the cell.</param>
/// <param name="gKid">The alliance's home kingdom.</param>
/// <param name="isActivity">Whether the claim is in force, so that the land counts as the alliance's territory.</param>
/// <param name="createGSName">The alliance's tag.</param>
/// <param name="colorId">The colour that the alliance chose in the ancient realm; null if it chose none.</param>
public readonly record struct MapFlagInfo(
    string gid, int time, int gKid, bool isActivity, bool isWonder, string gImg, string createGName,
    string createGSName, string? colorId);
