namespace Movra.Game;

/// <summary>Whether the object that represents one side of a battle survives when another scene is loaded.</summary>
public enum ACTOR_LIFE
{
    DELETE_ON_LOAD_SCENE = 0,
    DONT_DELETE = 1,
}
