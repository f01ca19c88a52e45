namespace Movra.Game;

/// <summary>The bonds between heroes.</summary>
public class FettersController : XActorBehaviour;
