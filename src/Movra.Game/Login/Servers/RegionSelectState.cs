namespace Movra.Game;

/// <summary>Lets the player choose a region.</summary>
public class RegionSelectState(string name, XSmartBehaviour owner) : GameState(name, owner);
