namespace Movra.Game;

/// <summary>The physics puzzle.</summary>
public class PhyGameController : XSmartBehaviour;
