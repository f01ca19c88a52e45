namespace Movra.Game;

/// <summary>Holds the battle still while a rage skill is shown.</summary>
public class CombatFreezeManager : XBattleSmartBehaviour;
