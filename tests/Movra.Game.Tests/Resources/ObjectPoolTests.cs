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
        var obj = _pool.Allocate(_parent, "fx/smoke")!;
        Assert.Equal(_parent.Transform.Position, obj.Transform.Position);
        var recorders = new[] { obj.AddComponent<CallRecorder>(), obj.Children[0].AddComponent<CallRecorder>() };

        _pool.Free(obj);
        Assert.Equal((false, "parked"), (obj.ActiveInHierarchy, obj.Parent!.Name));
        _pool.Free(obj);
        Assert.Equal(LogSeverity.Warning, Logged[^1].Kind);

        Assert.Same(obj, _pool.Allocate(_parent, "fx/smoke", new Vector3(1, 2, 3), Quaternion.Identity));
        Assert.Equal(new Vector3(1, 2, 3), obj.Transform.Position);
        Assert.NotSame(obj, _pool.Allocate(null, "fx/smoke"));
        Assert.Equal(["gone alone created", "gone created"], recorders.Select(e => string.Join(' ', e.Calls)));
    }

    [Fact]
    public void An_object_freed_with_a_delay_stays_in_use_until_then()
    {
        var obj = _pool.Allocate(_parent, "fx/smoke")!;
        _pool.Free(obj, 0.5f);

        Host.Run(0.4f);
        Assert.True(obj.ActiveInHierarchy);
        Host.Run(0.2f);
        Assert.False(obj.ActiveInHierarchy);
    }

    [Fact]
    public void A_missing_template_and_an_unpooled_object_are_logged()
    {
        Assert.Null(_pool.Allocate(null, "fx/none"));
        var unpooled = new SceneObject("stranger");
        _pool.Free(unpooled);
        Host.RunFrame(0.02f);

        Assert.True(unpooled.IsDestroyed);
        Assert.Equal(["fail to find prefab fx/none", "game object not allocated by resource pool"],
            Logged.Where(line => line.Kind == LogSeverity.Error).Select(line => line.Text));
    }

    [Theory]
    [InlineData(10, false, 181, 6)]
    [InlineData(10, false, 179, 10)]
    [InlineData(3, false, 181, 3)]
    [InlineData(10, true, 0, 0)]
    public void Unloading_destroys_some_of_the_idle_objects(int count, bool force, float untilTime, int remaining)
    {
        var pool = new SceneObject("empties").AddComponent<EmptyObjectPool>();
        pool.pool_node = new SceneObject("parked empties");
        for (var i = 0; i < count; i++)
            pool.Free(pool.Allocate(null, $"{i}", Vector3.Zero, Quaternion.Identity, () => new SceneObject()));
        while (Host.Clock.Now < untilTime)
            Host.RunFrame(Clock.MaxFrameSeconds);

        pool.UnloadUnusedObjects(force);
        Host.RunFrame(0);

        Assert.Equal(remaining, pool.pool_node.ChildCount);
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
    public void BasePool_drops_objects_that_were_destroyed_elsewhere()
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
