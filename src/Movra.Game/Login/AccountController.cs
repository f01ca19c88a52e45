namespace Movra.Game;

/// <summary>Binds and switches accounts.</summary>
public class AccountController : XActorBehaviour;
