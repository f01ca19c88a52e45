namespace Movra.Game;

/// <summary>Taps at random.</summary>
public class MonkeyTest : XSmartBehaviour;
