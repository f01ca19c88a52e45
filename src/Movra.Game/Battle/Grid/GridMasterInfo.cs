namespace Movra.Game;

/// <summary>A unit that stands in a cell, or is on its way out of it.</summary>
public readonly record struct GridMasterInfo(SceneObject go, bool isLeaving);
