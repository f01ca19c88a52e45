/*
 * Checks how a template's shapes become meshes: unnamed shapes merge into the root's meshes, while
 * named parts and joints stay objects of their own. Two instances are made from one parsed
 * template to see what they share.
 */
using Movra.Engine.Assets;
using Movra.Engine.Drawing;
using Movra.Engine.Templates;

namespace Movra.Engine.Tests.Drawing;

public class ModelTemplateTests : HostTest
{
    [Fact]
    public void Shapes_without_a_name_are_merged_into_meshes()
    {
        var model = Parse("""
            <object>
              <box size="2 1 2" color="FF0000"/>
              <object y="1"><box row="3 1" size="0.5 1 0.5"/><cone y="1"/></object>
              <flag y="2"/>
              <box name="Door" x="1" size="1 2 1"/>
              <joint name="Arm" y="1"><cylinder size="0.2 3 0.2"/></joint>
              <object name="Attach_Top" y="3"/>
            </object>
            """);
        var (first, second) = (model.Instantiate(), model.Instantiate());

        Assert.Equal(["Door", "Arm", "Attach_Top"], first.Children.Select(c => c.Name));
        var meshes = first.Components.Cast<MeshRenderer>().Select(r => r.Mesh!).ToArray();
        // The flag gets a separate mesh because it moves in the wind and the other shapes do not.
        Assert.Equal([false, true], meshes.Select(m => m.MovesInWind));
        // The cone is raised by 1 inside an object raised by 1, so its top is at 3.
        Assert.Equal((0, 3), (meshes[0].Bounds.Min.Y, meshes[0].Bounds.Max.Y));
        Assert.Same(meshes[0], second.Need<MeshRenderer>().Mesh);
        Assert.Equal(3, first.Need("Arm").Need<MeshRenderer>().Mesh!.Bounds.Size.Y);

        first.Need("Arm").Transform.LocalPosition += new System.Numerics.Vector3(0, 5, 0);
        // Combining uses the current positions: the arm is now at 1 + 5 and its cylinder is 3
        // high, which gives 9.
        Assert.Equal(9, Mesh.Combine(first).Bounds.Max.Y);
        Assert.Empty(Logged);
    }

    private static Template Parse(string xml)
    {
        var issues = new List<TemplateIssue>();
        var template = AssetStore.Current.Templates.Parse("model", xml, issues);
        Assert.Empty(issues);
        return template;
    }
}
