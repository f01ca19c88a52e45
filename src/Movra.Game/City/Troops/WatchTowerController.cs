namespace Movra.Game;

/// <summary>Watches for attacks on the city.</summary>
public class WatchTowerController : XActorBehaviour;
