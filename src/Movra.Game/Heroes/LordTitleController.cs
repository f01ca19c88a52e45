namespace Movra.Game;

/// <summary>The lord's titles.</summary>
public class LordTitleController : XActorBehaviour;
