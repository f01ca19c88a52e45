namespace Movra.Game;

/// <summary>Starts one kind of battle. The actors of the sides stay until it starts the next one.</summary>
public abstract class BattleStarter : Component
{
    public SceneObject? aPlayer { get; private set; }

    public SceneObject? bPlayer { get; private set; }

    protected (SceneObject A, SceneObject B) CreateSides(JsonTree a, JsonTree b)
    {
        Destroy(aPlayer);
        Destroy(bPlayer);
        aPlayer = ObjectBuilder.CreateEmptyActor(ACTOR_LIFE.DONT_DELETE, a);
        bPlayer = ObjectBuilder.CreateEmptyActor(ACTOR_LIFE.DONT_DELETE, b);
        return (aPlayer, bPlayer);
    }
}
