namespace Movra.Game;

/// <summary>Sets the size of a scene's battlefield. This component belongs to the scene's spawn point.</summary>
public sealed class GridSetting : GridManagerBase;
