/*
 * Checks that the renderer skips what a full, opaque cover hides, and draws it again as soon as
 * some of it could show. Three witnesses in different layers note whether they were drawn. The
 * test applies a list of changes to the same scene, one after the other, and renders a frame after
 * each.
 */
using Movra.Engine.Drawing;
using Movra.Engine.Tests.Drawing;
using Movra.Engine.Widgets;

namespace Movra.Engine.Tests.Widgets;

public sealed class CoverTests : WindowTest
{
    [WindowFact]
    public void What_lies_behind_a_cover_is_left_out_only_while_none_of_it_can_be_seen()
    {
        _ = Window;
        var root = UIRoot.Create();
        new SceneObject("camera").AddComponent<Camera>();
        // The first two lie behind the cover on the screen. The third is in layer 9, which the
        // stage camera renders into a texture, so the cover must never affect it.
        var (scene, effect, picture) =
            (new Witness(Layers.Default, 2000), new Witness(Layers.UI, 2999), new Witness(9, 2000));
        foreach (var witness in new[] { scene, effect, picture })
            SceneRenderer.Current.Add(witness);
        var stage = new SceneObject("stage").AddComponent<Camera>();
        (stage.CullingMask, stage.Target) = (1 << 9, new RenderTexture(8, 8));
        // With all four distances at 0 the box fills the root. A left distance of 5 already leaves
        // a gap.
        var ground = new SceneObject("ground", root.Object) { Layer = Layers.UI }.AddComponent<ColorBox>();
        (ground.Left, ground.Right, ground.Top, ground.Bottom) = (0, 0, 0, 0);
        ground.Object.AddComponent<Occluder>();

        // Each change builds on the state left by the one before, so the order matters: the fading
        // panel step also closes the gap made by sliding.
        foreach (var (what, change, isSeen) in new (string, Action, bool)[]
        {
            ("whole", () => { }, false),
            ("fading", () => ground.Alpha = 0.9f, true),
            ("whole again", () => ground.Alpha = 1, false),
            ("sliding", () => ground.Left = 5, true),
            ("in a fading panel", () => (ground.Left, root.Panel.Alpha) = (0, 0.9f), true),
            ("back", () => root.Panel.Alpha = 1, false),
            ("hidden", () => ground.Object.SetActive(false), true),
        })
        {
            change();
            // Draw only ever sets the flag, so it has to be cleared before each frame.
            scene.IsDrawn = effect.IsDrawn = picture.IsDrawn = false;
            Window.Step(0.02f);
            Assert.Equal((what, isSeen, isSeen, true), (what, scene.IsDrawn, effect.IsDrawn, picture.IsDrawn));
        }
    }

    private sealed class Witness(int layer, int queue) : IDrawable
    {
        public bool IsDrawn { get; set; }

        public int Layer => layer;

        public int RenderQueue => queue;

        public void Draw(in DrawContext context) => IsDrawn = true;
    }
}
