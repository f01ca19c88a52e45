namespace Movra.Game;

/// <summary>Stands on a scene's spawn point and carries the size of its field.</summary>
public sealed class GridSetting : GridManagerBase;
