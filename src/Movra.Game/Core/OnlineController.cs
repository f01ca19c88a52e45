namespace Movra.Game;

public sealed class OnlineController : XActorBehaviour;
