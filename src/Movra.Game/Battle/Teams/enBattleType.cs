namespace Movra.Game;

/// <summary>The kind of battle for which a team is chosen.</summary>
public enum enBattleType
{
    none = 0,
    mainLine = 1,
    arena = 2,
    wall_define = 3,
    arena_define = 4,
}
