namespace Movra.Game;

/// <summary>The live city.</summary>
public class CtoCityState(string name, XSmartBehaviour owner) : BattleState(name, owner);
