namespace Movra.Game;

/// <summary>A unit's combat values, health and skills.</summary>
public class CombatController : XBattleSmartBehaviour;
