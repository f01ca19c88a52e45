/*
 * Checks scene objects: finding them, moving them between parents, cloning them and calling their
 * methods by name. The tests build small trees of objects and never run a frame, so each result
 * must be there as soon as a call returns. The nested Link component holds the references and
 * counters that show what a clone or a message has done.
 */
using System.Numerics;

namespace Movra.Engine.Tests.Objects;

public sealed class SceneObjectTests : HostTest
{
    [Fact]
    public void Objects_are_found_by_path_name_and_tag_until_they_are_destroyed()
    {
        var root = new SceneObject("Root");
        var a = new SceneObject("a", root);
        var deep = new SceneObject("b", new SceneObject("x", a));
        var shallow = new SceneObject("b", new SceneObject("c", root));
        shallow.Tag = "XObject";
        // The object is inactive during the searches below, which must find it and its children
        // all the same.
        a.SetActive(false);

        Assert.Same(deep, root.Find("a/x/b"));
        // Find follows a path from the direct children, and b is not one of them.
        Assert.Null(root.Find("b"));
        // The search goes depth first: a match below an earlier child wins over a shallower match below a later one.
        Assert.Same(deep, root.FindDeep("b"));
        Assert.Same(shallow, Host.Scenes.Find("/Root/c/b"));
        Assert.Same(a, Host.Scenes.Find("a"));
        Assert.Same(shallow, Host.Scenes.FindWithTag("XObject"));

        EngineObject.Destroy(a);
        // The deeper match went with its destroyed ancestor, so the search now reaches the other
        // one, without waiting for a frame.
        Assert.Same(shallow, root.FindDeep("b"));
        EngineObject.Destroy(root);
        Assert.Null(Host.Scenes.Find("/Root"));
    }

    [Fact]
    public void Positions_follow_the_parent_and_survive_a_change_of_parent()
    {
        var parent = new SceneObject("parent");
        parent.Transform.LocalPosition = new(1, 2, 3);
        parent.Transform.LocalEulerAngles = new(0, 90, 0);
        parent.Transform.LocalScale = new(2, 2, 2);
        var child = new SceneObject("child", parent);
        child.Transform.LocalPosition = new(0, 0, 1);
        // The child's (0, 0, 1) is doubled to (0, 0, 2), turned by 90 degrees to (2, 0, 0) and
        // moved by (1, 2, 3).
        AssertNear(new(3, 2, 3), child.Transform.Position);
        AssertNear(Vector3.UnitX, child.Transform.Forward);

        child.SetParent(null);
        AssertNear(new(3, 2, 3), child.Transform.Position);
        // Without a parent, the child must carry the doubled scale itself to look the same.
        AssertNear(new(2, 2, 2), child.Transform.LocalScale);
        child.SetParent(parent, keepWorld: false);
        // The local position is still (3, 2, 3) and now counts from the parent: doubled to (6, 4,
        // 6), turned to (6, 4, -6) and moved by (1, 2, 3).
        AssertNear(new(7, 6, -3), child.Transform.Position);

        child.Transform.LookAt(child.Transform.Position + new Vector3(0, 0, -5));
        AssertNear(-Vector3.UnitZ, child.Transform.Forward);
        AssertNear(Vector3.UnitY, child.Transform.Up);
    }

    /// <summary>
    /// Angles such as 350 and 270 must not come back as -10 and -90.
    /// </summary>
    [Theory]
    [InlineData(10, 20, 30)]
    [InlineData(350, 0, 180)]
    [InlineData(0, 270, 0)]
    public void Euler_angles_read_back_as_set(float x, float y, float z) =>
        AssertNear(new(x, y, z), Rotations.ToEuler(Rotations.FromEuler(x, y, z)), 0.01f);

    [Fact]
    public void A_copy_has_its_own_children_and_refers_to_them()
    {
        var original = new SceneObject("cell");
        var label = new SceneObject("label", original);
        var link = original.AddComponent<Link>();
        (link.Target, link.Many, link.m_count) = (label, [label, original], 7);
        label.SetActive(false);

        var copy = original.Clone(new SceneObject("list"));
        var copied = copy.Need<Link>();
        // References to objects inside the cloned tree must point to their copies, in single
        // fields as well as in lists.
        Assert.Same(copy.Find("label"), copied.Target);
        Assert.Equal<SceneObject>([copy.Need("label"), copy], copied.Many);
        Assert.Equal((7, 1), (copied.m_count, copied.Created));
        Assert.False(copied.Target!.ActiveSelf);
    }

    [Fact]
    public void Only_marked_methods_are_called_by_name()
    {
        var sceneObject = new SceneObject("o");
        var link = new SceneObject("child", sceneObject).AddComponent<Link>();
        // Reaches only the object itself, so the component on the child is not called.
        sceneObject.SendMessage("Add", 5);
        Assert.Equal(0, link.m_count);
        sceneObject.BroadcastMessage("Add", 5);
        sceneObject.BroadcastMessage("Add", "text");
        sceneObject.BroadcastMessage("Hidden");
        sceneObject.BroadcastMessage("Missing");
        Assert.Equal(5, link.m_count);
        // A wrong argument type, an unmarked method and a missing one do not throw, and all of
        // these calls together log a single message.
        Assert.Single(Logged);
    }

    private static void AssertNear(Vector3 expected, Vector3 actual, float tolerance = 1e-4f) =>
        Assert.True((expected - actual).Length() < tolerance, $"expected {expected}, got {actual}");

    private sealed class Link : Component
    {
        public SceneObject? Target;
        public List<SceneObject> Many = [];
        public int m_count;

        /// <summary>
        /// Expected to be 1 in a clone: its own OnCreated counts once, and the original's count
        /// must not be added.
        /// </summary>
        [NotInTemplate]
        public int Created;

        protected override void OnCreated() => Created++;

        [Callable]
        private void Add(int n) => m_count += n;

        /// <summary>
        /// Sets a value that would show in the count if the method were called in spite of having
        /// no mark.
        /// </summary>
        private void Hidden() => m_count = -1;
    }
}
