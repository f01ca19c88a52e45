namespace Movra.Game;

/// <summary>Test battles.</summary>
public class CombatTestManager : XSmartBehaviour;
