/*
 * Checks when PropController tells listeners about changed values, and in which order. The
 * listeners write event names into `_events`, so one list shows both which of them were called and
 * their order. Single writes, change sets and calls postponed to a later frame are covered
 * separately, because they notify in different ways.
 */
namespace Movra.Game.Tests.Data;

public class PropControllerTests : HostTest
{
    private readonly PropController _store;
    private readonly Screen _screen;
    private readonly List<string> _events = [];

    public PropControllerTests()
    {
        var actor = new SceneObject("actor");
        actor.AddComponent<EventController>();
        _store = actor.AddComponent<PropController>();
        _screen = new SceneObject("screen").AddComponent<Screen>();
    }

    [Fact]
    public void Changing_a_value_notifies_listeners_of_every_parent_path()
    {
        Listen("", "lord", "lord.name", "lord.name.first");

        _store.SetString("lord.name", "x");
        // A single write notifies from the root down to the changed path; the listener of the
        // deeper path "lord.name.first" is not called.
        Assert.Equal(["property_change", "property_change.lord", "property_change.lord.name"], _events);

        _events.Clear();
        var tree = new JsonTree();
        // Passing false stores the tree without an event, so that writing the same tree again
        // below counts as no change.
        _store.SetSubJsonTree("lord.tree", tree, false);
        // A write is no change if it repeats the stored value or, for a missing path, equals what
        // its type reads as when missing: "", false, int.MinValue or 0f.
        Action[] unchanged =
        [
            () => _store.SetString("lord.name", "x"), () => _store.SetString("lord.none", ""),
            () => _store.SetBool("lord.none", false), () => _store.SetInt("lord.none", int.MinValue),
            () => _store.SetFloat("lord.none", 0), () => _store.SetSubJsonTree("lord.tree", tree),
        ];
        foreach (var write in unchanged)
            write();
        Assert.Empty(_events);
        Assert.Null(_store.GetObject("lord.none"));

        // A missing int reads as int.MinValue, so 0 is a real change here, unlike the 0f above.
        _store.SetInt("lord.none", 0);
        Assert.Equal(["property_change", "property_change.lord"], _events);
    }

    [Fact]
    public void Change_set_is_applied_completely_before_listeners_are_called()
    {
        // Stored silently beforehand, so that the null in the change set has something to remove.
        _store.SetInt("ladyInfo", 1, false);
        Listen("", "maincity", "maincity.queue", "maincity.queue.1", "maincity.queue.1.end_time", "ladyInfo");
        // Reads values that stand later in the change set than its own path: "5 False" shows that
        // `level` was already written and `ladyInfo` already removed.
        _store.SetPropertyChangeEventListener("maincity.queue.1.end_time", null,
            _ => _events.Add($"{_store.GetInt("level")} {_store.ContainsKey("ladyInfo")}"));

        _store.UpdatePropertySet(
            new JsonTree { ["maincity.queue.1"] = JsonTree.Create("end_time", 10), ["ladyInfo"] = null,
                ["level"] = 5 });

        // Unlike a single write, a change set notifies from the deepest path upwards, and the
        // listener of the root path is not called.
        Assert.Equal(
            [
                "5 False", "property_change.maincity.queue.1.end_time", "property_change.maincity.queue.1",
                "property_change.maincity.queue",
                "property_change.maincity", "property_change.ladyInfo",
            ],
            _events);
    }

    [Fact]
    public void Several_changes_in_a_frame_cause_one_call_in_a_later_frame()
    {
        _store.SetPropertyChangeEventListenerNextFrameOnce("hp", "redraw", _screen, OnChange);
        Host.RunFrame(0.02f);
        for (var i = 1; i <= 10; i++)
            _store.SetInt("hp", i);
        // Ten writes in a row have only scheduled the call; it comes during the frames below, once
        // for all of them.
        Assert.Empty(_events);

        for (var i = 0; i < 3; i++)
            Host.RunFrame(0.02f);
        Assert.Equal(["property_change.hp actor"], _events);

        _store.ClearPropertyChangeEventListener("hp", _screen, OnChange);
        _store.SetInt("hp", 0);
        Host.Run(0.1f);
        // The count is still one, so the cleared listener did not hear of the last write.
        Assert.Single(_events);

        void OnChange(XEvent e) => _events.Add($"{e.eventName} {e.ps.GetSceneObject("go")?.Name}");
    }

    private void Listen(params string[] paths)
    {
        foreach (var path in paths)
            _store.SetPropertyChangeEventListener(path, _screen, e => _events.Add(e.eventName));
    }

    private sealed class Screen : XSmartBehaviour;
}
