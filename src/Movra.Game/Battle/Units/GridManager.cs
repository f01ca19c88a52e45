namespace Movra.Game;

/// <summary>Who stands where on the battle grid.</summary>
public class GridManager : GridManagerBase;
