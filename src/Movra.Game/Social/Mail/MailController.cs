namespace Movra.Game;

/// <summary>A component without members of its own. The mailbox is in <see cref="ZubEmailController"/>.</summary>
public class MailController : XActorBehaviour;
