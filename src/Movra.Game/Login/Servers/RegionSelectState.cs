namespace Movra.Game;

/// <summary>The state of the game in which the player chooses a region.</summary>
public class RegionSelectState(string name, XSmartBehaviour owner) : GameState(name, owner);
