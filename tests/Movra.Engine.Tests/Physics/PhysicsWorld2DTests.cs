/*
 * Checks 2D physics on objects below a UI root, whose positions are in widget units. The tests
 * place boxes under the root, run frames and then read positions, contacts or the object under the
 * pointer. Listeners on both sides of a contact write into one shared list, so the order of their
 * calls can be compared too.
 */
using System.Numerics;
using Movra.Engine.Physics;
using Movra.Engine.Widgets;

namespace Movra.Engine.Tests.Physics;

public sealed class PhysicsWorld2DTests : HostTest
{
    private readonly SceneObject _root;
    private readonly List<string> _calls = [];

    public PhysicsWorld2DTests() => _root = UIRoot.Create().Object;

    [Fact]
    public void Bodies_fall_in_widget_units_and_come_to_rest_on_the_ground()
    {
        AddBox("ground", new Vector2(0, -400), new Vector2(600, 40));
        var stone = AddBox("stone", new Vector2(0, 0), new Vector2(60, 60)).Object;
        var unmoved = AddBox("held", new Vector2(200, 0), new Vector2(60, 60)).Object;
        stone.AddComponent<Body2D>();
        // A disabled body must leave its object where it is.
        unmoved.AddComponent<Body2D>().Enabled = false;
        Host.Run(0.5f);
        // Half a second of free fall is 1.2 m, and a metre is 100 units.
        Assert.Equal(-122, stone.Transform.LocalPosition.Y, 10f);
        Host.Run(3);
        // The ground's top is at -400 + 20 = -380, and half the stone's height of 60 puts its
        // centre at -350.
        Assert.Equal(-350, stone.Transform.LocalPosition.Y, 2f);
        Assert.Equal(0, unmoved.Transform.LocalPosition.Y);

        // A different window size must not move the stone.
        Host.Application.SetScreenSize(1280, 2048);
        Host.Run(1);
        Assert.Equal(-350, stone.Transform.LocalPosition.Y, 2f);
    }

    [Fact]
    public void Both_colliders_are_notified_of_a_contact_until_a_body_is_disabled()
    {
        var zone = AddListener(AddBox("zone", Vector2.Zero, new Vector2(100, 100)));
        zone.IsTrigger = true;
        var girl = AddListener(AddBox("girl", new Vector2(300, 0), new Vector2(100, 100)));
        var body = girl.Object.AddComponent<Body2D>();
        body.IsKinematic = true;
        Host.Run(0.1f);
        // The centres are 300 apart and the boxes touch only at 100 or less.
        Assert.Empty(_calls);
        girl.Transform.LocalPosition = new Vector3(60, 0, 0);
        // Each of the two frames reports a stay, and the first also reports the beginning, to the
        // zone before the girl.
        Host.RunFrame(0.02f);
        Host.RunFrame(0.02f);
        Assert.Equal(
            ["zone + girl", "girl + zone", "zone = girl", "girl = zone", "zone = girl", "girl = zone"], _calls);
        // The contact must not push the girl away.
        Assert.Equal(60, girl.Transform.LocalPosition.X);
        _calls.Clear();
        // The boxes still overlap, so only the disabled body can be the reason for the end of the
        // contact.
        body.Enabled = false;
        Host.RunFrame(0.02f);
        Assert.Equal(["zone - girl", "girl - zone"], _calls);
    }

    [Fact]
    public void The_pointer_finds_2D_colliders()
    {
        var stone = AddBox("stone", new Vector2(100, 200), new Vector2(60, 60)).Object;
        Host.RunFrame(0.02f);
        var events = PointerEvents.Current;
        // The root's origin is at (320, 512) on the screen. The offset (110, 190) lies within the
        // stone, which reaches from 70 to 130 and from 170 to 230.
        Assert.Same(stone, events.Pick(new Vector2(320 + 110, 512 + 190), out _));
        Assert.Null(events.Pick(new Vector2(320, 512), out _));
    }

    private Collider2D AddBox(string name, Vector2 position, Vector2 size)
    {
        var box = new SceneObject(name, _root);
        box.Transform.LocalPosition = new Vector3(position, 0);
        var collider = box.AddComponent<BoxCollider2D>();
        collider.Size = size;
        return collider;
    }

    /// <summary>
    /// Returns the collider it was given, so that calls can be nested around AddBox.
    /// </summary>
    private Collider2D AddListener(Collider2D collider)
    {
        collider.Object.AddComponent<Listener>().Calls = _calls;
        return collider;
    }

    private sealed class Listener : Component, IContactReceiver2D
    {
        /// <summary>
        /// Replaced with the test's own list by AddListener, which is how several listeners share
        /// one order of calls.
        /// </summary>
        [NotInTemplate]
        public List<string> Calls = [];

        public void OnContactBegin(Collider2D other) => Calls.Add($"{Name} + {other.Name}");

        public void OnContactStay(Collider2D other) => Calls.Add($"{Name} = {other.Name}");

        public void OnContactEnd(Collider2D other) => Calls.Add($"{Name} - {other.Name}");
    }
}
