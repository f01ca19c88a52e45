using System.Numerics;
using Movra.Engine.Assets;
using Movra.Engine.Drawing;

namespace Movra.Engine.Tests.Drawing;

public class SceneDrawingTests : WindowTest
{
    private static readonly Color s_red = new(1, 0, 0);

    [WindowFact]
    public void Shadows_follow_what_throws_them_and_cost_nothing_while_it_rests()
    {
        LookDown();
        Block("ground", new Vector3(0, -1, 0), new Vector3(20, 1, 20), Color.White);
        var block = Block("block", new Vector3(0, 1, 0), Vector3.One, s_red);
        var sun = new SceneObject("sun").AddComponent<Light>();
        sun.Transform.EulerAngles = new Vector3(45, 90, 0);
        sun.CastsShadows = true;
        // A model on its own stage far away doesn't make the shadows coarse.
        Block("stage", new Vector3(0, 0, 1000), Vector3.One, s_red);
        Window.Step(0);

        // Nor does a camera that keeps that stage's shadows, and draws first, take the world's away.
        var far = new SceneObject("far").AddComponent<Camera>();
        (far.Depth, far.ShadowReach, far.Transform.Position) = (-1, 20, new Vector3(0, 0, 995));
        Picture(far);

        // The sun shines to the right, so the shadow of a block at height 1 lies 1 to 3 to its right.
        var (left, right) = Ground();
        Assert.True(right < left * 0.7f, $"no shadow: {left} and {right}");

        var drawn = Lights.Current.ShadowRedraws;
        // A hop leaves the shadow where it is.
        foreach (var height in (float[])[1.2f, 1.35f, 1])
        {
            block.Transform.Position = new Vector3(0, height, 0);
            Window.Step(0.02f);
        }
        Window.Game.Run(1);
        Assert.Equal(drawn, Lights.Current.ShadowRedraws);

        block.Transform.Position += new Vector3(-3, 0, 0);
        Window.Game.Run(2);
        (left, right) = Ground();
        Assert.True(left < right * 0.7f, $"the shadow stayed: {left} and {right}");

        (float Left, float Right) Ground()
        {
            var shown = Window.TakeScreenshot();
            return (shown.Sample(0.3f, 0.5f).G, shown.Sample(0.7f, 0.5f).G);
        }
    }

    [WindowFact]
    public void A_scene_at_rest_looks_as_when_drawn_anew_and_allocates_nothing()
    {
        LookDown();
        var many = new MeshBuilder { Color = new Color(0, 1, 0) };
        for (var i = 0; i < 200; i++)
        {
            many.Matrix = Matrix4x4.CreateTranslation(i % 10 - 4.5f, 0, i / 10 - 10);
            many.AddBox(new Vector3(1, 1, 1), Vector2.One);
        }
        new SceneObject("still").AddComponent<MeshRenderer>().Mesh = many.ToMesh();
        var sun = new SceneObject("sun").AddComponent<Light>();
        sun.Transform.EulerAngles = new Vector3(90, 0, 0);
        sun.CastsShadows = true;
        var (above, below) =
            (Block("above", new Vector3(0, 2, 0), Vector3.One, s_red),
                Block("below", new Vector3(0, -3, 0), new Vector3(9, 1, 1), s_red));

        Window.Step(0.01f);
        var anew = GraphicsDevice.Current.DrawnVertices;
        for (var i = 0; i < 20; i++)
            Move();
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 20; i++)
            Move();
        Assert.True(
            GC.GetAllocatedBytesForCurrentThread() - before < 100,
            $"allocated {GC.GetAllocatedBytesForCurrentThread() - before} bytes");

        Assert.True(GraphicsDevice.Current.DrawnVertices < anew / 10, "the still things were drawn anew");
        foreach (var shown in new[] { Window.TakeScreenshot(),
            SceneRenderer.Current.CaptureScreen(128, blurs: 1).Read() })
        {
            Assert.Equal(0, shown.Sample(0.5f, 0.5f).G, 0.1f);
            Assert.Equal(0, shown.Sample(0.3f, 0.5f).R, 0.1f);
        }

        void Move()
        {
            above.Transform.LocalPosition += new Vector3(0, 0.001f, 0);
            below.Transform.LocalPosition += new Vector3(0, 0.001f, 0);
            Window.Step(0.01f);
        }
    }

    [WindowFact]
    public void A_picture_of_a_model_is_kept_until_its_own_light_changes_and_shows_undersides_from_below()
    {
        _ = Window;
        AssetStore.Current.Templates.Parse("models/many",
            """<template><object><box ring="200 0"/></object></template>""", [])
            .Instantiate();
        var camera = new SceneObject("camera").AddComponent<Camera>();
        (camera.Transform.Position, camera.Transform.EulerAngles, camera.Background) =
            (new Vector3(0, -3, 0), new Vector3(-90, 0, 0), s_red);
        var (sun, other) =
            (new SceneObject("sun").AddComponent<Light>(), new SceneObject("other").AddComponent<Light>());
        (sun.Transform.EulerAngles, sun.Color, other.CullingMask) =
            (new Vector3(-90, 0, 0), new Color(0, 1, 0), 1 << 9);
        Lights.Current.Settings = new RenderSettings().WithFlatAmbient(Color.Black);
        Picture(camera);
        Window.Game.Run(1);

        other.Color = s_red;
        Window.Step(0);
        Assert.InRange(GraphicsDevice.Current.DrawnVertices, 0, 6);
        Assert.True(camera.Target!.Read().Sample(0.5f, 0.5f) is { R: < 0.1f, G: > 0.5f });

        sun.Color = new Color(0, 0, 1);
        Window.Step(0);
        Assert.True(camera.Target.Read().Sample(0.5f, 0.5f) is { G: < 0.1f, B: > 0.5f });
    }

    [WindowFact]
    public void A_layer_can_have_a_light_of_its_own()
    {
        LookDown();
        Block("near", new Vector3(-2, 0, 0), new Vector3(4, 1, 9), Color.White);
        Block("apart", new Vector3(2, 0, 0), new Vector3(4, 1, 9), Color.White).Object.Layer = 5;
        Lights.Current.Settings = new RenderSettings { Sky = Color.Black, Ground = Color.Black };
        AddSun(s_red, Layers.AllMask);
        AddSun(new Color(0, 1, 0), 1 << 5);
        Window.Step(0);
        var shown = Window.TakeScreenshot();
        Assert.Equal(("red", "green"), (Tone(0.3f), Tone(0.7f)));

        string Tone(float x) => shown.Sample(x, 0.5f) is var color && color.R > color.G ? "red" : "green";

        static void AddSun(Color color, int layers)
        {
            var sun = new SceneObject("sun").AddComponent<Light>();
            sun.Transform.EulerAngles = new Vector3(90, 0, 0);
            (sun.Color, sun.CullingMask) = (color, layers);
        }
    }

    [WindowFact]
    public void A_stage_has_its_own_light()
    {
        LookDown();
        Lights.Current.Settings = new RenderSettings().WithFlatAmbient(Color.Black);
        var (sun, lamp) = (Shine(new Color(1, 0, 0)), Shine(new Color(0, 1, 0)));
        var (stage, other) = (Layers.Get("Stage"), Layers.Get("Other"));
        lamp.CullingMask = 1 << stage;
        sun.CullingMask = ~(1 << other);
        Block("left", new Vector3(-2, 0, 0), Vector3.One, Color.White);
        Block("middle", new Vector3(0, 0, 0), Vector3.One, Color.White).Object.Layer = stage;
        Block("right", new Vector3(2, 0, 0), Vector3.One, Color.White).Object.Layer = other;

        var shown = Window.TakeScreenshot();
        Assert.Equal(["FF0000", "00FF00", "000000"],
            new[] { 0.2f, 0.5f, 0.8f }.Select(x => shown.Sample(x, 0.5f).ToHex()));

        static Light Shine(Color color)
        {
            var light = new SceneObject("light").AddComponent<Light>();
            light.Transform.EulerAngles = new Vector3(90, 0, 0);
            light.Color = color;
            return light;
        }
    }

    private void LookDown()
    {
        _ = Window;
        var camera = new SceneObject("camera").AddComponent<Camera>();
        camera.Transform.Position = new Vector3(0, 20, 0);
        camera.Transform.EulerAngles = new Vector3(90, 0, 0);
        camera.IsOrthographic = true;
        camera.OrthographicSize = 5;
    }

    private static MeshRenderer Block(string name, Vector3 place, Vector3 size, Color color)
    {
        var builder = new MeshBuilder { Color = color };
        builder.AddBox(size, Vector2.One);
        var renderer = new SceneObject(name).AddComponent<MeshRenderer>();
        renderer.Transform.Position = place;
        renderer.Mesh = builder.ToMesh();
        return renderer;
    }
}
