using System.Numerics;
using Movra.Engine.Animation;
using Movra.Engine.Assets;
using Movra.Engine.Templates;

namespace Movra.Engine.Tests.Animation;

public class AnimatorTests : HostTest
{
    private const string Model = """
        <object>
          <joint name="Arm" y="1"><box/></joint>
          <object name="Mark" y="2"/>
          <clip name="Idle" length="2" loop="true"><track of="Arm" turns="0:0,0,0 1:0,0,10 2:0,0,0"/></clip>
          <clip name="Attack1" rate="50" events="0.2 Strike"><track of="Arm" moves="0:0,0,0 0.4:0,1,0"/></clip>
          <clip name="Death"><track of="Mark" moves="0:0,0,0 1:4,0,0"/></clip>
          <Striker/>
        </object>
        """;

    private Animator _animator = null!;

    private void MakeModel()
    {
        ComponentTypes.AddAssembly(typeof(AnimatorTests).Assembly);
        var issues = new List<TemplateIssue>();
        var model = AssetStore.Current.Templates.Parse("model", Model, issues).Instantiate();
        Assert.Empty(issues);
        _animator = model.Need<Animator>();
    }

    [Fact]
    public void Clips_of_a_template_have_the_declared_timing_and_move_the_model()
    {
        MakeModel();
        Assert.Equal([("Idle", 2, 30, true), ("Attack1", 0.4f, 50, false), ("Death", 1, 30, false)],
            _animator.Clips.Select(c => (c.Name, c.Length, c.FrameRate, c.IsLoop)));
        Assert.Equal(_animator.Clips, _animator.Object.Need<Striker>().Clips);
        Assert.Equal(["Arm", "Mark"], _animator.Object.Children.Select(c => c.Name));

        Assert.False(_animator.Play("Dance"));
        Assert.True(_animator.Play("Attack1"));
        Host.Run(0.4f);
        Assert.False(_animator.IsPlaying);
        Assert.Equal(2, Arm.Transform.LocalPosition.Y, 0.001f);
        Assert.Equal(1, _animator.Object.Need<Striker>().Strikes);
    }

    [Fact]
    public void Setting_a_parameter_plays_its_clip_and_clearing_it_returns_to_idle()
    {
        MakeModel();
        _animator.SetBool("is_pause", true);
        _animator.SetBool("Death", true);
        Host.Run(0.5f);
        Assert.Equal(2, MarkPosition.X, 0.1f);

        _animator.Speed = 0;
        Host.Run(0.5f);
        Assert.Equal(2, MarkPosition.X, 0.1f);

        // Switches clips as the game does: clears the old parameter, then sets the new one. The parameter "Reborn"
        // plays the clip "Death" backwards.
        _animator.Speed = 1;
        _animator.SetBool("Death", false);
        _animator.SetBool("Reborn", true);
        Host.Run(0.9f);
        Assert.Equal("Reborn", _animator.CurrentClipName);
        Assert.Equal(0.4f, MarkPosition.X, 0.1f);

        _animator.SetBool("Reborn", false);
        Host.Run(0.5f);
        Assert.Equal("Idle", _animator.CurrentClipName);
        Assert.Equal(0, MarkPosition.X, 0.001f);
        Assert.True(_animator.GetBool("is_pause"));
    }

    [Fact]
    public void A_timeline_moves_a_bound_object_and_restores_its_position()
    {
        MakeModel();
        var player = new SceneObject("stage").AddComponent<TimelinePlayer>();
        player.Timeline = new Timeline(1, [new ClipTrack("", VectorCurve.Parse("0:0,0,0 1:0,10,0"), null, null)]);
        player.Bind(0, Arm);
        var stopCount = 0;
        player.Stopped += _ => stopCount++;
        player.Play();
        Host.Run(0.5f);
        Assert.Equal(5, Arm.Transform.LocalPosition.Y, 0.2f);
        Host.Run(0.6f);
        Assert.Equal((1, false, 1), (Arm.Transform.LocalPosition.Y, player.IsPlaying, stopCount));
    }

    [Fact]
    public void A_skeleton_can_be_swapped_while_it_plays()
    {
        var figure = new SceneObject("child").AddComponent<SkeletonAnimation>();
        Host.Run(0.1f);
        Assert.False(figure.Play("animation", loop: false));

        figure.Skeleton = AssetStore.Current.Templates.Parse("girl",
            """<object><clip name="animation" length="1"/></object>""", []);
        figure.IsLoop = false;
        figure.Initialize();
        Host.Run(0.5f);
        Assert.False(figure.IsOver);
        Host.Run(0.6f);
        Assert.True(figure.IsOver);

        figure.Skeleton = AssetStore.Current.Templates.Parse("boy",
            """<object><clip name="animation" length="9"/></object>""", []);
        figure.Initialize();
        Host.Run(0.1f);
        Assert.Equal(["boy"], figure.Object.Children.Select(c => c.Name));
        Assert.False(figure.IsOver);
    }

    private SceneObject Arm => _animator.Object.Need("Arm");

    private Vector3 MarkPosition => _animator.Object.Need("Mark").Transform.LocalPosition;

    public sealed class Striker : Component
    {
        public List<Clip> Clips { get; set; } = [];

        public int Strikes { get; private set; }

        [Callable]
        public void Strike() => Strikes++;
    }
}
