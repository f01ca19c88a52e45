namespace Movra.Game;

/// <summary>The monsters of the world map.</summary>
public class ZubMonsterController : XActorBehaviour;
