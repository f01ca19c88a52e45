namespace Movra.Game;

/// <summary>The account of the device's game centre.</summary>
public class GameCenterController : XActorBehaviour;
