/*
 * Pins down the event bus: who receives an event, in which order, and what happens when listeners
 * fail or change the bus during a call. Most tests register listeners through Listen, which writes
 * a label and the event's name to _calls, and then compare that list. Listen passes no owner;
 * Owner is the component used where being disabled, hidden or destroyed matters. The last test
 * covers XUIEventCallback, which applies a different rule to replies meant for a screen.
 */
namespace Movra.Game.Tests.Core;

public class EventControllerTests : HostTest
{
    private readonly EventController _bus;
    private readonly List<string> _calls = [];

    public EventControllerTests() => _bus = new SceneObject("bus").AddComponent<EventController>();

    [Fact]
    public void Event_with_a_dotted_name_reaches_listeners_of_parent_names_first()
    {
        Listen("a", "old");
        Listen("a", "new");
        Listen("a.b");
        Listen("a.b.c");
        Listen("a.b.c.d");

        _bus.FireEvent("a.b.c", JsonTree.Create("x", 1));
        // Listeners of one name run newest first. Each sees the name it registered for, not the
        // one that was fired, and names below the fired one, such as a.b.c.d, are not reached.
        Assert.Equal(["new:a", "old:a", ":a.b", ":a.b.c"], _calls);

        _calls.Clear();
        _bus.FireEventDirect("a.b", null);
        // A direct event skips the parent names.
        Assert.Equal([":a.b"], _calls);
    }

    [Fact]
    public void Event_tree_fires_child_events_before_their_parents()
    {
        foreach (var name in new[] { "p", "p.city", "p.city.queue", "p.city.queue.1", "p.city.gold" })
            Listen(name);
        var changes = JsonTree.Parse("""{"city":{"queue":{"1":{"end":5}},"gold":3}}""")!;

        _bus.FireEventTreeRecursive(changes, "p", changes);

        // The starting name p gets no event itself, although it has a listener.
        Assert.Equal([":p.city.queue.1", ":p.city.queue", ":p.city.gold", ":p.city"], _calls);
    }

    [Fact]
    public void Listener_is_called_only_while_its_owner_is_active()
    {
        var owner = new SceneObject("owner").AddComponent<Owner>();
        _bus.SetEventListener("x", owner, owner.OnEvent);
        // Registering the same owner and method again adds no second call, as the count of 1
        // shows.
        _bus.SetEventListener("x", owner, owner.OnEvent);

        _bus.FireEvent("x", null);
        Assert.Equal(1, owner.CallCount);

        owner.Enabled = false;
        _bus.FireEvent("x", null);
        owner.Enabled = true;
        owner.Object.SetActive(false);
        _bus.FireEvent("x", null);
        owner.Object.SetActive(true);
        // Events fired while the owner was inactive are lost, not delivered on its return.
        Assert.Equal(1, owner.CallCount);

        _bus.FireEvent("x", null);
        Assert.Equal(2, owner.CallCount);

        _bus.RemoveEventListener("x", owner, owner.OnEvent);
        _bus.FireEvent("x", null);
        _bus.SetEventListener("x", owner, owner.OnEvent);
        EngineObject.DestroyNow(owner);
        _bus.FireEvent("x", null);
        Assert.Equal(2, owner.CallCount);
    }

    [Fact]
    public void Failing_listener_does_not_stop_others_and_stays_registered()
    {
        var failures = 0;
        Listen("x", "first");
        // A one-time listener is dropped only after it succeeds. This one throws, so it runs again
        // for the second event, while the next one runs once.
        _bus.SetEventListener("x", null, _ => throw new InvalidOperationException($"{++failures}"), once: true);
        _bus.SetEventListener("x", null, _ => _calls.Add("once"), once: true);

        _bus.FireEvent("x", null);
        _bus.FireEvent("x", null);

        Assert.Equal(["once", "first:x", "first:x"], _calls);
        Assert.Equal(2, failures);
        Assert.Equal(2, Logged.Count);
    }

    [Fact]
    public void Listeners_may_change_the_bus_while_it_fires()
    {
        CsCallbackFunc removed = _ => _calls.Add("removed");
        _bus.SetEventListener("x", null, removed);
        _bus.SetEventListener("x", null, e =>
        {
            _bus.RemoveEventListener("x", null, removed);
            Listen("x", "added");
            // Fires once more from inside the first event. The inner event reaches "added" first,
            // which fills _calls, so the condition stops further nesting. Listeners added during
            // an event do not receive that event, hence a single "added:x".
            if (_calls.Count == 0)
                _bus.FireEvent("x", null);
            _calls.Add("outer");
        });
        _bus.FireEvent("x", null);
        Assert.Equal(["added:x", "outer", "outer"], _calls);

        // Replaces a listener while its event is being fired. The new listener may reuse the old one's object, but must
        // not receive this event.
        _calls.Clear();
        _bus.ClearAllEvent();
        // Registered first, so its turn would come after the listener below, which removes it in
        // time.
        Listen("x", "cleared");
        _bus.SetEventListener("x", null, _ =>
        {
            _bus.ClearAllEvent();
            Listen("y", "other");
        });
        _bus.FireEvent("x", null);
        Assert.Empty(_calls);
    }

    [Fact]
    public void Firing_an_event_allocates_no_memory()
    {
        var count = 0;
        for (var i = 0; i < 1000; i++)
        {
            // Without this copy the lambdas would share i and see 1000 after the loop, leaving
            // count at 0. With it, 500 odd numbers add 500 per call, or 1000 for both.
            var number = i;
            _bus.SetEventListener("many", _bus, _ => count += number & 1);
        }
        // Runs once unmeasured, so that one-time costs such as compilation do not count as
        // allocations.
        Fire();
        var bytesBefore = GC.GetAllocatedBytesForCurrentThread();
        Fire();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - bytesBefore);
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
    public void Reply_is_dropped_only_while_its_screen_is_hidden(string screen, bool expectsCall)
    {
        var ui = new SceneObject("ui").AddComponent<Owner>();
        var isCalled = false;
        var reply = new XUIEventCallback(ui, _ => isCalled = true);
        if (screen == "hidden")
            ui.Object.SetActive(false);
        // Unlike a bus listener, whose destroyed owner silences it, a reply still arrives after
        // its screen is destroyed.
        if (screen == "destroyed")
            EngineObject.DestroyNow(ui.Object);

        reply.Callback(JsonTree.Empty);

        Assert.Equal(expectsCall, isCalled);
    }

    private void Listen(string name, string label = "") =>
        _bus.SetEventListener(name, null, e => _calls.Add($"{label}:{e.eventName}"));

    private sealed class Owner : Component
    {
        public int CallCount { get; private set; }

        public void OnEvent(XEvent e) => CallCount++;
    }
}
