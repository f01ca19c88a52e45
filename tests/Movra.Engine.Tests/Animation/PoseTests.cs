using System.Numerics;
using Movra.Engine.Animation;
using Movra.Engine.Assets;
using Movra.Engine.Templates;

namespace Movra.Engine.Tests.Animation;

public class PoseTests : HostTest
{
    [Theory]
    [InlineData("Point", 0, 0, 1)]
    [InlineData("Twist Point", 0, 0, 1)]
    [InlineData("Point Twist", 0, 0, 1)]
    [InlineData("Point Side", 1, 0, 0)]
    [InlineData("Side Twist", 0, 0, -1)]
    [InlineData("Point Lift Lift", 0, 2, 1)]
    [InlineData("Point Swing", 1, 0, 0)]
    [InlineData("Twist Grip", -1, 0, 0)]
    public void Poses_combine_and_aims_stay_fixed_however_the_trunk_turns(string poses, float x,
        float y, float z)
    {
        var issues = new List<TemplateIssue>();
        var model = AssetStore.Current.Templates.Parse("model", $"""
            <object>
              <joint name="Trunk"><joint name="Arm"><object name="Hand" y="-1"/></joint></joint>
              <pose name="Point" aims="Arm 0 0 1"/>
              <pose name="Side" turns="Arm 0 0 90"/>
              <pose name="Twist" turns="Trunk 0 90 0"/>
              <pose name="Lift" moves="Trunk 0 1 0"/>
              <pose name="Swing" bends="Arm 0 90 0"/>
              <pose name="Grip" holds="Arm 0 1 0 -1 0 0"/>
              <clip name="Idle" poses="0 Side; 1 {poses}"/>
            </object>
            """, issues).Instantiate();
        Assert.Empty(issues);
        var animator = model.Need<Animator>();

        animator.Play("Idle");
        animator.Step(1);

        Assert.InRange(Vector3.Distance(new Vector3(x, y, z), model.Need("Hand").Transform.Position), 0, 0.001f);
    }
}
