namespace Movra.Game;

/// <summary>How long the actor of a battle's side lives.</summary>
public enum ACTOR_LIFE
{
    DELETE_ON_LOAD_SCENE = 0,
    DONT_DELETE = 1,
}
