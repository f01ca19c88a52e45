namespace Movra.Game;

/// <summary>The team of one side of a battle.</summary>
public class FormationController : XBattleSmartBehaviour;
