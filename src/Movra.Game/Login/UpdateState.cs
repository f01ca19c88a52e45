namespace Movra.Game;

/// <summary>Starts the client up: configuration, updates and the notice.</summary>
public class UpdateState(string name, XSmartBehaviour owner) : GameState(name, owner);
