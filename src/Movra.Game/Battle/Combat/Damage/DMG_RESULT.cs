/*
 * Labels a hit's outcome; a fresh or reset DamageCalContext holds NORMAL.
 */
namespace Movra.Game;

public enum DMG_RESULT
{
    NONE,
    MISS,
    CRITICAL,
    NORMAL,
    HEAL,
}
