/*
 * Checks the helpers that search for objects by name and attach children to parents.
 */
using System.Numerics;

namespace Movra.Game.Tests.Core;

public class SceneObjectExTests : HostTest
{
    [Fact]
    public void Dotted_path_finds_each_name_anywhere_below_the_previous_object()
    {
        var top = new SceneObject("a");
        var inner = new SceneObject("a", new SceneObject("x", top));
        var found = new SceneObject("b", new SceneObject("y", inner));

        // The search starts below the object, so the outer "a" does not find itself.
        Assert.Same(inner, top.FindSubObjectRecursive("a"));
        Assert.Same(found, top.FindSubObjectRecursiveByPath("a.b"));
        Assert.Null(top.FindSubObjectRecursiveByPath("b.a"));
        // Unlike the dotted form, a slash path steps through direct children only, and "x" lies
        // between.
        Assert.Null(top.FindSubObject("a/b"));
    }

    [Theory]
    [InlineData(true, 0)]
    [InlineData(false, 5)]
    public void Object_takes_its_parents_layer_and_optionally_its_position(bool resetPosition, float x)
    {
        var parent = new SceneObject("parent") { Layer = 7 };
        var child = new SceneObject("child");
        child.SetPosition(5, 0, 0);

        SceneObjectEx.SetParent(child, parent, resetPosition);

        Assert.Equal(7, child.Layer);
        Assert.Equal(new Vector3(x, 0, 0), child.GetPosition());
        // An existing child of that name is returned instead of a second one being made, so the
        // count stays 1.
        Assert.Same(child, parent.CheckCreateChildObject("child"));
        Assert.Equal(1, parent.ChildCount);
    }
}
