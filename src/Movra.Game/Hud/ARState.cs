namespace Movra.Game;

/// <summary>The city over the picture of the camera.</summary>
public class ARState(string name, XSmartBehaviour owner) : GameState(name, owner);
