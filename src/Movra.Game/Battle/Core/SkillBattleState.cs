namespace Movra.Game;

/// <summary>A battle that shows off a skill.</summary>
public class SkillBattleState(string name, XSmartBehaviour owner) : BattleState(name, owner);
