namespace Movra.Game;

/// <summary>A battle between two teams.</summary>
public class GeneralBattleState(string name, XSmartBehaviour owner) : BattleState(name, owner);
