namespace Movra.Game;

/// <summary>
/// The phases in which a battle step updates its components. Every third step uses the two logic phases instead of <see
/// cref="Update"/> and <see cref="LateUpdate"/>.
/// </summary>
internal enum BattlePhase
{
    Update,
    LogicUpdate,
    LateUpdate,
    LateLogicUpdate,
}
