namespace Movra.Game;

/// <summary>The geometry of the battle grid.</summary>
public class GridManagerBase : XSmartBehaviour;
