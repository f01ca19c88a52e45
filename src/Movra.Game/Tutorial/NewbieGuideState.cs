namespace Movra.Game;

/// <summary>The battle and story that a new player begins with.</summary>
public class NewbieGuideState(string name, XSmartBehaviour owner) : GameState(name, owner);
