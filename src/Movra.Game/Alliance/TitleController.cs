namespace Movra.Game;

/// <summary>The titles that a king grants.</summary>
public partial class TitleController : XActorBehaviour;
