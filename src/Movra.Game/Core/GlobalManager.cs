namespace Movra.Game;

/// <summary>The root component of the client.</summary>
public sealed partial class GlobalManager : XSmartBehaviour;
