namespace Movra.Game;

/// <summary>Casts a unit's active skills.</summary>
public class ActiveSkillController : XBattleSmartBehaviour;
