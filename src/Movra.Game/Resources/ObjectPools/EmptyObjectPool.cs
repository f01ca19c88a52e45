namespace Movra.Game;

/// <summary>Objects that their users make themselves, by a name for each type.</summary>
public sealed class EmptyObjectPool() : ObjectPool("empty")
{
    public static EmptyObjectPool instance { get; private set; } = null!;

    protected override SceneObject Home => GlobalManager.pool_node;

    public SceneObject Allocate(SceneObject? parent, string type, Vector3 pos, Quaternion orient,
        ObjectCreateCallback create_f) =>
            AllocateNew(parent, type, pos, orient, create_f);

    protected override void OnCreated() => instance = this;
}
