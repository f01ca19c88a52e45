/*
 * Checks which objects are drawn while a UI background with an Occluder covers the screen.
 * Recorders in the renderer note whether they were drawn, and each step changes the background or
 * its panel, runs one frame and compares the notes. Only a fully opaque, active background over
 * the whole screen may suppress drawing, and it must not affect a camera that draws into a
 * texture.
 */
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
        // The third recorder is on layer 9, the one that the culling mask of the stage camera
        // selects.
        var (scene, effect, picture) =
            (new DrawRecorder(Layers.Default, 2000), new DrawRecorder(Layers.UI, 2999), new DrawRecorder(9, 2000));
        foreach (var recorder in new[] { scene, effect, picture })
            SceneRenderer.Current.Add(recorder);
        var pictureCamera = new SceneObject("stage").AddComponent<Camera>();
        (pictureCamera.CullingMask, pictureCamera.Target) = (1 << 9, new RenderTexture(8, 8));
        var background = new SceneObject("ground", root.Object) { Layer = Layers.UI }.AddComponent<ColorBox>();
        (background.Left, background.Right, background.Top, background.Bottom) = (0, 0, 0, 0);
        background.Object.AddComponent<Occluder>();

        // The steps build on each other. The panel step first puts the left edge back to 0, so
        // that only the panel's transparency can make the objects visible.
        foreach (var (description, change, isSeen) in new (string, Action, bool)[]
        {
            ("whole", () => { }, false),
            ("fading", () => background.Alpha = 0.9f, true),
            ("whole again", () => background.Alpha = 1, false),
            ("sliding", () => background.Left = 5, true),
            ("in a fading panel", () => (background.Left, root.Panel.Alpha) = (0, 0.9f), true),
            ("back", () => root.Panel.Alpha = 1, false),
            ("hidden", () => background.Object.SetActive(false), true),
        })
        {
            change();
            // Drawing only ever sets the flags, so they are cleared before each frame.
            scene.IsDrawn = effect.IsDrawn = picture.IsDrawn = false;
            Window.RunFrame(0.02f);
            // The description is part of both tuples so that a failure names its step.
            Assert.Equal((description, isSeen, isSeen, true),
                (description, scene.IsDrawn, effect.IsDrawn, picture.IsDrawn));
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
