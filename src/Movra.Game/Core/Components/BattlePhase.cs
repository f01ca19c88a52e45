namespace Movra.Game;

/// <summary>The phases of a battle step in which components are updated. Every third step is a logic step.</summary>
internal enum BattlePhase
{
    Update,
    LogicUpdate,
    LateUpdate,
    LateLogicUpdate,
}
