namespace Movra.Game;

/// <summary>What a team is chosen for.</summary>
public enum enBattleType
{
    none = 0,
    mainLine = 1,
    arena = 2,
    wall_define = 3,
    arena_define = 4,
}
