namespace Movra.Game;

/// <summary>The soldiers that walk through the city.</summary>
public class SoldierkManager : XSmartBehaviour;
