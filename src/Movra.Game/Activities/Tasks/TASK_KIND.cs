namespace Movra.Game;

/// <summary>The heading under which a growth task is listed.</summary>
public enum TASK_KIND
{
    BUILDING = 1,
    WAR = 2,
    INSTITUTE = 3,
    CHALLENGE = 4,
    GROWTH = 5,
    OTHER = 6,
}
