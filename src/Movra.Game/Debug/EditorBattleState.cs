namespace Movra.Game;

/// <summary>A battle for trying things out.</summary>
public class EditorBattleState(string name, XSmartBehaviour owner) : BattleState(name, owner);
