namespace Movra.Game;

/// <summary>A pool of objects that the calling code creates. Each type of object has a name.</summary>
public sealed class EmptyObjectPool() : ObjectPool("empty")
{
    public static EmptyObjectPool instance { get; private set; } = null!;

    protected override SceneObject PoolParent => GlobalManager.pool_node;

    public SceneObject Allocate(SceneObject? parent, string type, Vector3 pos, Quaternion orient,
        ObjectCreateCallback createObject) =>
            AllocateNew(parent, type, pos, orient, createObject);

    protected override void OnCreated() => instance = this;
}
