namespace Movra.Game.Tests.Core;

public class EventControllerTests : HostTest
{
    private readonly EventController _bus;
    private readonly List<string> _heard = [];

    public EventControllerTests() => _bus = new SceneObject("bus").AddComponent<EventController>();

    [Fact]
    public void Dotted_name_reaches_its_leading_parts_first_and_newest_listeners_first()
    {
        Listen("a", "old");
        Listen("a", "new");
        Listen("a.b");
        Listen("a.b.c");
        Listen("a.b.c.d");

        _bus.FireEvent("a.b.c", JsonTree.Create("x", 1));
        Assert.Equal(["new:a", "old:a", ":a.b", ":a.b.c"], _heard);

        _heard.Clear();
        _bus.FireEventDirect("a.b", null);
        Assert.Equal([":a.b"], _heard);
    }

    [Fact]
    public void Tree_fires_each_node_after_those_below_it()
    {
        foreach (var name in new[] { "p", "p.city", "p.city.queue", "p.city.queue.1", "p.city.gold" })
            Listen(name);
        var changes = JsonTree.Parse("""{"city":{"queue":{"1":{"end":5}},"gold":3}}""")!;

        _bus.FireEventTreeRecursive(changes, "p", changes);

        Assert.Equal([":p.city.queue.1", ":p.city.queue", ":p.city.gold", ":p.city"], _heard);
    }

    [Fact]
    public void Owner_decides_whether_its_listener_hears()
    {
        var owner = new SceneObject("owner").AddComponent<Owner>();
        _bus.SetEventListener("x", owner, owner.Hear);
        _bus.SetEventListener("x", owner, owner.Hear);

        _bus.FireEvent("x", null);
        Assert.Equal(1, owner.Heard);

        owner.Enabled = false;
        _bus.FireEvent("x", null);
        owner.Enabled = true;
        owner.Object.SetActive(false);
        _bus.FireEvent("x", null);
        owner.Object.SetActive(true);
        Assert.Equal(1, owner.Heard);

        _bus.FireEvent("x", null);
        Assert.Equal(2, owner.Heard);

        _bus.RemoveEventListener("x", owner, owner.Hear);
        _bus.FireEvent("x", null);
        _bus.SetEventListener("x", owner, owner.Hear);
        EngineObject.DestroyNow(owner);
        _bus.FireEvent("x", null);
        Assert.Equal(2, owner.Heard);
    }

    [Fact]
    public void Failing_listener_stops_no_other_and_is_kept_even_if_it_was_for_one_call()
    {
        var failures = 0;
        Listen("x", "first");
        _bus.SetEventListener("x", null, _ => throw new InvalidOperationException($"{++failures}"), once: true);
        _bus.SetEventListener("x", null, _ => _heard.Add("once"), once: true);

        _bus.FireEvent("x", null);
        _bus.FireEvent("x", null);

        Assert.Equal(["once", "first:x", "first:x"], _heard);
        Assert.Equal(2, failures);
        Assert.Equal(2, Logged.Count);
    }

    [Fact]
    public void Listeners_may_change_the_bus_while_it_fires()
    {
        CsCallbackFunc removed = _ => _heard.Add("removed");
        _bus.SetEventListener("x", null, removed);
        _bus.SetEventListener("x", null, e =>
        {
            _bus.RemoveEventListener("x", null, removed);
            Listen("x", "added");
            if (_heard.Count == 0)
                _bus.FireEvent("x", null);
            _heard.Add("outer");
        });
        _bus.FireEvent("x", null);
        Assert.Equal(["added:x", "outer", "outer"], _heard);

        // A handler that left during the call may serve elsewhere already; the old walk must not call it.
        _heard.Clear();
        _bus.ClearAllEvent();
        Listen("x", "cleared");
        _bus.SetEventListener("x", null, _ =>
        {
            _bus.ClearAllEvent();
            Listen("y", "other");
        });
        _bus.FireEvent("x", null);
        Assert.Empty(_heard);
    }

    [Fact]
    public void Firing_allocates_nothing()
    {
        var count = 0;
        for (var i = 0; i < 1000; i++)
        {
            var number = i;
            _bus.SetEventListener("many", _bus, _ => count += number & 1);
        }
        Fire();
        var before = GC.GetAllocatedBytesForCurrentThread();
        Fire();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        Assert.Equal(1000, count);

        void Fire()
        {
            _bus.FireEvent("many", JsonTree.Empty);
            _bus.FireEvent("nobody.listens.here", JsonTree.Empty);
        }
    }

    [Theory]
    [InlineData("open", true)]
    [InlineData("hidden", false)]
    [InlineData("destroyed", true)]
    public void Reply_is_dropped_only_while_its_screen_is_hidden(string screen, bool called)
    {
        var ui = new SceneObject("ui").AddComponent<Owner>();
        var heard = false;
        var reply = new XUIEventCallback(ui, _ => heard = true);
        if (screen == "hidden")
            ui.Object.SetActive(false);
        if (screen == "destroyed")
            EngineObject.DestroyNow(ui.Object);

        reply.Callback(JsonTree.Empty);

        Assert.Equal(called, heard);
    }

    private void Listen(string name, string mark = "") =>
        _bus.SetEventListener(name, null, e => _heard.Add($"{mark}:{e.eventName}"));

    private sealed class Owner : Component
    {
        public int Heard { get; private set; }

        public void Hear(XEvent e) => Heard++;
    }
}
