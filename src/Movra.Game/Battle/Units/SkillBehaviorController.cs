namespace Movra.Game;

/// <summary>Runs what a unit's skill does.</summary>
public class SkillBehaviorController : XBattleSmartBehaviour;
