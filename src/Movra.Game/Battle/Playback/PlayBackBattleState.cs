namespace Movra.Game;

/// <summary>A battle shown again from its record.</summary>
public class PlayBackBattleState(string name, XSmartBehaviour owner) : BattleState(name, owner);
