/*
 * Tells whether cooldown blocks a skill; IDLE alone doesn't make it castable.
 */
namespace Movra.Game;

public enum SKILL_CD_STATE
{
    IDLE,
    CD,
}
