namespace Movra.Game;

/// <summary>The conquest of an island.</summary>
public class CTOState(string name, XSmartBehaviour owner) : GameState(name, owner);
