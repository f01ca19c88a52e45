namespace Movra.Game;

/// <summary>The mails of the server.</summary>
public class ZubEmailController : XActorBehaviour;
