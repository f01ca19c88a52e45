namespace Movra.Game;

/// <summary>The purpose of a march. MASS stands for a rally, and PUBLISH for the march that leads the others.</summary>
public enum MARCH_TP
{
    MARCH_TP_OCCUPY = 1,
    MARCH_TP_TRANSPORT,
    MARCH_TP_HELP,
    MARCH_TP_GARRISON,
    MARCH_TP_COLLECT,
    MARCH_TP_SCOUT,
    MARCH_TP_ATK_PLAYER,
    MARCH_TP_MASS_PUBLISH,
    MARCH_TP_MASS_JOIN,
    MARCH_TP_DEF,
    MARCH_TP_MONSTER,
    MARCH_TP_BOSS,
    MARCH_TP_WONDER,
    MARCH_TP_LORD_BACK,
    MARCH_TP_GUILD_BUILD,
    MARCH_TP_BUILD_PUBLISH,
    MARCH_TYPE_WONDER = 98,
    MARCH_TYPE_SHELTER = 99,
    MARCH_TYPE_AUTO_COLLECT = 500,
}
