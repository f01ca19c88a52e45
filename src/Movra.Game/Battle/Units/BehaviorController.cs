namespace Movra.Game;

/// <summary>Runs what a unit does.</summary>
public class BehaviorController : XBattleSmartBehaviour;
