namespace Movra.Game;

/// <summary>The ranking lists.</summary>
public class RankController : XActorBehaviour;
