namespace Movra.Game;

/// <summary>
/// Starts battles of one kind. The objects that represent the two sides exist until the next battle of that kind.
/// </summary>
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
