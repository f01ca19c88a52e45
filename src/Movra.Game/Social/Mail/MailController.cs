namespace Movra.Game;

/// <summary>The mailbox.</summary>
public class MailController : XActorBehaviour;
