namespace Movra.Game;

/// <summary>A unit that stands in a cell or is leaving it.</summary>
public readonly record struct GridMasterInfo(SceneObject unit, bool isLeaving);
