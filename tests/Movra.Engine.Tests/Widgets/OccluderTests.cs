using Movra.Engine.Drawing;
using Movra.Engine.Tests.Drawing;
using Movra.Engine.Widgets;

namespace Movra.Engine.Tests.Widgets;

public sealed class OccluderTests : WindowTest
{
    [WindowFact]
    public void Objects_are_skipped_only_while_an_occluder_hides_them_completely()
    {
        _ = Window;
        var root = UIRoot.Create();
        new SceneObject("camera").AddComponent<Camera>();
        var (scene, effect, picture) =
            (new DrawRecorder(Layers.Default, 2000), new DrawRecorder(Layers.UI, 2999), new DrawRecorder(9, 2000));
        foreach (var recorder in new[] { scene, effect, picture })
            SceneRenderer.Current.Add(recorder);
        var stage = new SceneObject("stage").AddComponent<Camera>();
        (stage.CullingMask, stage.Target) = (1 << 9, new RenderTexture(8, 8));
        var ground = new SceneObject("ground", root.Object) { Layer = Layers.UI }.AddComponent<ColorBox>();
        (ground.Left, ground.Right, ground.Top, ground.Bottom) = (0, 0, 0, 0);
        ground.Object.AddComponent<Occluder>();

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
            scene.IsDrawn = effect.IsDrawn = picture.IsDrawn = false;
            Window.Step(0.02f);
            Assert.Equal((what, isSeen, isSeen, true), (what, scene.IsDrawn, effect.IsDrawn, picture.IsDrawn));
        }
    }

    private sealed class DrawRecorder(int layer, int queue) : IDrawable
    {
        public bool IsDrawn { get; set; }

        public int Layer => layer;

        public int RenderQueue => queue;

        public void Draw(in DrawContext context) => IsDrawn = true;
    }
}
