namespace Movra.Game;

/// <summary>Tries things out on command.</summary>
public class TestManager : XSmartBehaviour;
