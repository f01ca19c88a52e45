namespace Movra.Game;

/// <summary>Runs the attacks under way.</summary>
public class AttackMgr : XBattleSmartBehaviour;
