namespace Movra.Game;

/// <summary>The lord's mounts.</summary>
public class ZubMountController : XActorBehaviour;
