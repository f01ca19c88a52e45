namespace Movra.Game;

/// <summary>Lets a unit charge at a target.</summary>
public class ChargeController : XBattleSmartBehaviour;
