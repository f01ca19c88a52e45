namespace Movra.Game;

/// <summary>Signs the player in and loads the player's data.</summary>
public class KuvUserPlatformLoginState(string name, XSmartBehaviour owner) : GameState(name, owner);
