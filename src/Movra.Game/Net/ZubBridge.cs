namespace Movra.Game;

/// <summary>Sends the game's HTTP actions and applies their replies.</summary>
public class ZubBridge : XSmartBehaviour;
