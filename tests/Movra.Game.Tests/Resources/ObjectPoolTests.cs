using System.Numerics;
using Movra.Engine.Assets;
using Movra.Engine.Tests.Assets;

namespace Movra.Game.Tests.Resources;

public class ObjectPoolTests : HostTest
{
    private readonly ResourceObjectPool _pool;
    private readonly SceneObject _parent;

    public ObjectPoolTests()
    {
        var files = new MemorySource();
        files.Add("fx/smoke.xml", "<object name='smoke'><object name='child'/></object>");
        AssetStore.Current.Mount(files);
        _pool = new SceneObject("pools").AddComponent<ResourceObjectPool>();
        _pool.pool_node = new SceneObject("parked");
        _parent = new SceneObject("parent");
        _parent.Transform.Position = new Vector3(5, 0, 0);
    }

    [Fact]
    public void Freed_object_is_parked_and_reused_and_its_components_are_notified()
    {
        var go = _pool.Allocate(_parent, "fx/smoke")!;
        Assert.Equal(_parent.Transform.Position, go.Transform.Position);
        var recorders = new[] { go.AddComponent<CallRecorder>(), go.Children[0].AddComponent<CallRecorder>() };

        _pool.Free(go);
        Assert.Equal((false, "parked"), (go.ActiveInHierarchy, go.Parent!.Name));
        _pool.Free(go);
        Assert.Equal(LogKind.Warning, Logged[^1].Kind);

        Assert.Same(go, _pool.Allocate(_parent, "fx/smoke", new Vector3(1, 2, 3), Quaternion.Identity));
        Assert.Equal(new Vector3(1, 2, 3), go.Transform.Position);
        Assert.NotSame(go, _pool.Allocate(null, "fx/smoke"));
        Assert.Equal(["gone alone created", "gone created"], recorders.Select(e => string.Join(' ', e.Calls)));
    }

    [Fact]
    public void Delayed_free_leaves_the_object_in_use_until_then()
    {
        var go = _pool.Allocate(_parent, "fx/smoke")!;
        _pool.Free(go, 0.5f);

        Host.Run(0.4f);
        Assert.True(go.ActiveInHierarchy);
        Host.Run(0.2f);
        Assert.False(go.ActiveInHierarchy);
    }

    [Fact]
    public void Faults_are_logged()
    {
        Assert.Null(_pool.Allocate(null, "fx/none"));
        var stranger = new SceneObject("stranger");
        _pool.Free(stranger);
        Host.RunFrame(0.02f);

        Assert.True(stranger.IsDestroyed);
        Assert.Equal(["fail to find prefab fx/none", "game object not allocated by resource pool"],
            Logged.Where(line => line.Kind == LogKind.Error).Select(line => line.Text));
    }

    [Theory]
    [InlineData(10, false, 181, 6)]
    [InlineData(10, false, 179, 10)]
    [InlineData(3, false, 181, 3)]
    [InlineData(10, true, 0, 0)]
    public void Unloading_destroys_some_of_the_idle_objects(int keys, bool force, float after, int left)
    {
        var pool = new SceneObject("empties").AddComponent<EmptyObjectPool>();
        pool.pool_node = new SceneObject("parked empties");
        for (var i = 0; i < keys; i++)
            pool.Free(pool.Allocate(null, $"{i}", Vector3.Zero, Quaternion.Identity, () => new SceneObject()));
        while (Host.Clock.Now < after)
            Host.RunFrame(Clock.MaxFrameSeconds);

        pool.UnloadUnusedObjects(force);
        Host.RunFrame(0);

        Assert.Equal(left, pool.pool_node.ChildCount);
    }

    [Fact]
    public void Widgets_can_be_created_in_advance()
    {
        var pool = new SceneObject("widgets").AddComponent<UIObjectPool>();
        pool.pool_node = new SceneObject("parked widgets");

        pool.PreAllocate("fx/smoke", 3);
        pool.PreAllocate("fx/smoke", 2);

        Assert.Equal(3, pool.pool_node.ChildCount);
    }

    [Fact]
    public void Small_pool_drops_objects_that_were_destroyed_elsewhere()
    {
        var pool = new BasePool(_parent);
        var first = pool.GetObject("prize", "fx/smoke");
        pool.Recycle(first, "prize");
        Assert.Same(first, pool.GetObject("prize", "fx/smoke"));

        pool.Recycle(first, "prize");
        EngineObject.Destroy(first);
        Assert.NotSame(first, pool.GetObject("prize", "fx/smoke", Vector3.One, Space.Self));
    }

    private sealed class CallRecorder : Component
    {
        public List<string> Calls { get; } = [];

        [Callable]
        public void OnCreateObject() => Calls.Add("created");

        [Callable]
        public void OnDestroyObject() => Calls.Add("gone");

        [Callable]
        public void OnDestroyObjectNoRecursive() => Calls.Add("alone");
    }
}
