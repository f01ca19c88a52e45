/*
 * Draws whole scenes and checks both the picture and the work spent on it. The first tests make
 * sure that shadows, resting objects and render textures are redrawn when something relevant
 * changes and otherwise left alone, using the counters of the lights and the graphics device. The
 * remaining tests check which lights reach which layers. Most scenes are viewed straight down by
 * the camera from AddCameraFromAbove and built from coloured boxes by AddBlock, then read back at
 * relative screen positions.
 */
using System.Numerics;
using Movra.Engine.Assets;
using Movra.Engine.Drawing;

namespace Movra.Engine.Tests.Drawing;

public class SceneDrawingTests : WindowTest
{
    private static readonly Color s_red = new(1, 0, 0);

    [WindowFact]
    public void Shadows_follow_moving_objects_and_are_not_redrawn_for_resting_ones()
    {
        AddCameraFromAbove();
        AddBlock("ground", new Vector3(0, -1, 0), new Vector3(20, 1, 20), Color.White);
        var block = AddBlock("block", new Vector3(0, 1, 0), Vector3.One, s_red);
        var sun = new SceneObject("sun").AddComponent<Light>();
        sun.Transform.EulerAngles = new Vector3(45, 90, 0);
        sun.CastsShadows = true;
        // Adds a distant object, which must not make the shadows coarser.
        AddBlock("stage", new Vector3(0, 0, 1000), Vector3.One, s_red);
        Window.RunFrame(0);

        // Another camera draws the distant object first, with shadows of its own. This must not remove the shadows near
        // the block.
        var far = new SceneObject("far").AddComponent<Camera>();
        (far.Depth, far.ShadowReach, far.Transform.Position) = (-1, 20, new Vector3(0, 0, 995));
        TakePicture(far);

        // The sun shines down to the right, so the block's shadow lies on the ground to its right.
        var (left, right) = MeasureGround();
        Assert.True(right < left * 0.7f, $"no shadow: {left} and {right}");

        // The count is taken after the far camera has drawn, so its shadows are not mistaken for a
        // redraw caused by the block.
        var redraws = Lights.Current.ShadowRedrawCount;
        // Moving the block up and down a little must not redraw the shadows.
        foreach (var height in (float[])[1.2f, 1.35f, 1])
        {
            block.Transform.Position = new Vector3(0, height, 0);
            Window.RunFrame(0.02f);
        }
        // A further second of game time would reveal a redraw that is merely delayed.
        Window.Game.Run(1);
        Assert.Equal(redraws, Lights.Current.ShadowRedrawCount);

        // With the block 3 units further left, its shadow must leave the right measuring point and
        // fall on the left one. The test runs two seconds before it measures, so the shadows need
        // not follow at once.
        block.Transform.Position += new Vector3(-3, 0, 0);
        Window.Game.Run(2);
        (left, right) = MeasureGround();
        Assert.True(left < right * 0.7f, $"the shadow stayed: {left} and {right}");

        (float Left, float Right) MeasureGround()
        {
            // Green measures the light on the white ground. A shadow lowers it, and the red block
            // itself has none.
            var image = Window.TakeScreenshot();
            return (image.Sample(0.3f, 0.5f).G, image.Sample(0.7f, 0.5f).G);
        }
    }

    [WindowFact]
    public void Resting_objects_are_not_redrawn_and_frames_allocate_nothing()
    {
        AddCameraFromAbove();
        var builder = new MeshBuilder { Color = new Color(0, 1, 0) };
        for (var i = 0; i < 200; i++)
        {
            // The integer division puts ten boxes in a row: box 37 is at x = 7 - 4.5 = 2.5 and z =
            // 3 - 10 = -7. All of them go into a single mesh, which never moves.
            builder.Matrix = Matrix4x4.CreateTranslation(i % 10 - 4.5f, 0, i / 10 - 10);
            builder.AddBox(new Vector3(1, 1, 1), Vector2.One);
        }
        new SceneObject("still").AddComponent<MeshRenderer>().Mesh = builder.ToMesh();
        var sun = new SceneObject("sun").AddComponent<Light>();
        sun.Transform.EulerAngles = new Vector3(90, 0, 0);
        sun.CastsShadows = true;
        // The small block moves above the green boxes and the wide one moves below them. This
        // shows whether the resting boxes keep both their colour and their depth when they are not
        // drawn again.
        var (above, below) =
            (AddBlock("above", new Vector3(0, 2, 0), Vector3.One, s_red),
                AddBlock("below", new Vector3(0, -3, 0), new Vector3(9, 1, 1), s_red));

        Window.RunFrame(0.01f);
        var firstVertices = GraphicsDevice.Current.DrawnVertices;
        // These frames let buffers and caches reach their final size, so that the measurement
        // below sees just the steady state.
        for (var i = 0; i < 20; i++)
            MoveAndDraw();
        var allocatedBefore = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 20; i++)
            MoveAndDraw();
        // The limit covers all 20 frames together, so even one tiny object per frame would exceed
        // it.
        Assert.True(
            GC.GetAllocatedBytesForCurrentThread() - allocatedBefore < 100,
            $"allocated {GC.GetAllocatedBytesForCurrentThread() - allocatedBefore} bytes");

        Assert.True(GraphicsDevice.Current.DrawnVertices < firstVertices / 10,
            "objects that had not moved were drawn again");
        foreach (var image in new[] { Window.TakeScreenshot(),
            SceneRenderer.Current.CaptureScreen(128, blurs: 1).ReadPixels() })
        {
            // The upper block must cover the green boxes in the middle, and the boxes must hide
            // the lower block beside it. The tolerance leaves room for the blurred capture.
            Assert.Equal(0, image.Sample(0.5f, 0.5f).G, 0.1f);
            Assert.Equal(0, image.Sample(0.3f, 0.5f).R, 0.1f);
        }

        void MoveAndDraw()
        {
            above.Transform.LocalPosition += new Vector3(0, 0.001f, 0);
            below.Transform.LocalPosition += new Vector3(0, 0.001f, 0);
            Window.RunFrame(0.01f);
        }
    }

    [WindowFact]
    public void A_render_texture_is_redrawn_when_its_own_light_changes_and_shows_undersides()
    {
        _ = Window;
        AssetStore.Current.Templates.Parse("models/many",
            """<template><object><box ring="200 0"/></object></template>""", [])
            .Instantiate();
        // The camera is below the boxes and looks up, and the sun shines upwards as well, so the
        // picture shows their lit undersides.
        var camera = new SceneObject("camera").AddComponent<Camera>();
        (camera.Transform.Position, camera.Transform.EulerAngles, camera.Background) =
            (new Vector3(0, -3, 0), new Vector3(-90, 0, 0), s_red);
        var (sun, other) =
            (new SceneObject("sun").AddComponent<Light>(), new SceneObject("other").AddComponent<Light>());
        (sun.Transform.EulerAngles, sun.Color, other.CullingMask) =
            (new Vector3(-90, 0, 0), new Color(0, 1, 0), 1 << 9);
        // Without ambient light, the colour of the boxes comes from the lights alone.
        Lights.Current.Settings = new RenderSettings().WithFlatAmbient(Color.Black);
        TakePicture(camera);
        Window.Game.Run(1);

        // The other light reaches only layer 9, where the scene has no objects. Its change must
        // not cause the 200 boxes to be drawn again; the limit of 6 vertices leaves room for no
        // more than two triangles.
        other.Color = s_red;
        Window.RunFrame(0);
        Assert.InRange(GraphicsDevice.Current.DrawnVertices, 0, 6);
        Assert.True(camera.Target!.ReadPixels().Sample(0.5f, 0.5f) is { R: < 0.1f, G: > 0.5f });

        // This light does reach the boxes, so the texture must be redrawn and turn from green to
        // blue.
        sun.Color = new Color(0, 0, 1);
        Window.RunFrame(0);
        Assert.True(camera.Target.ReadPixels().Sample(0.5f, 0.5f) is { G: < 0.1f, B: > 0.5f });
    }

    [WindowFact]
    public void Objects_on_a_layer_with_its_own_light_have_the_colour_of_that_light()
    {
        AddCameraFromAbove();
        AddBlock("near", new Vector3(-2, 0, 0), new Vector3(4, 1, 9), Color.White);
        // The first sun reaches all layers, including layer 5, so this block is within the masks
        // of both suns and must still look green.
        AddBlock("apart", new Vector3(2, 0, 0), new Vector3(4, 1, 9), Color.White).Object.Layer = 5;
        Lights.Current.Settings = new RenderSettings { Sky = Color.Black, Ground = Color.Black };
        AddSun(s_red, Layers.AllMask);
        AddSun(new Color(0, 1, 0), 1 << 5);
        Window.RunFrame(0);
        var image = Window.TakeScreenshot();
        Assert.Equal(("red", "green"), (FindColor(0.3f), FindColor(0.7f)));

        string FindColor(float x) => image.Sample(x, 0.5f) is var color && color.R > color.G ? "red" : "green";

        static void AddSun(Color color, int layers)
        {
            var sun = new SceneObject("sun").AddComponent<Light>();
            sun.Transform.EulerAngles = new Vector3(90, 0, 0);
            (sun.Color, sun.CullingMask) = (color, layers);
        }
    }

    [WindowFact]
    public void A_light_for_one_layer_replaces_the_general_light_there()
    {
        AddCameraFromAbove();
        Lights.Current.Settings = new RenderSettings().WithFlatAmbient(Color.Black);
        var (sun, lamp) = (AddLight(new Color(1, 0, 0)), AddLight(new Color(0, 1, 0)));
        var (stageLayer, otherLayer) = (Layers.Get("Stage"), Layers.Get("Other"));
        lamp.CullingMask = 1 << stageLayer;
        // The sun's mask contains every layer but the other one. It therefore includes the stage
        // layer, where the lamp has to replace it.
        sun.CullingMask = ~(1 << otherLayer);
        AddBlock("left", new Vector3(-2, 0, 0), Vector3.One, Color.White);
        AddBlock("middle", new Vector3(0, 0, 0), Vector3.One, Color.White).Object.Layer = stageLayer;
        AddBlock("right", new Vector3(2, 0, 0), Vector3.One, Color.White).Object.Layer = otherLayer;

        var image = Window.TakeScreenshot();
        // If the two lights were added up, the middle block would be yellow, FFFF00. The right
        // block is in neither mask and stays black without ambient light.
        Assert.Equal(["FF0000", "00FF00", "000000"],
            new[] { 0.2f, 0.5f, 0.8f }.Select(x => image.Sample(x, 0.5f).ToHex()));

        static Light AddLight(Color color)
        {
            var light = new SceneObject("light").AddComponent<Light>();
            light.Transform.EulerAngles = new Vector3(90, 0, 0);
            light.Color = color;
            return light;
        }
    }

    private void AddCameraFromAbove()
    {
        _ = Window;
        var camera = new SceneObject("camera").AddComponent<Camera>();
        camera.Transform.Position = new Vector3(0, 20, 0);
        camera.Transform.EulerAngles = new Vector3(90, 0, 0);
        camera.IsOrthographic = true;
        camera.OrthographicSize = 5;
    }

    /// <summary>
    /// The colour goes into the mesh, but the position goes into the transform, so that a test can
    /// move the returned block later without building a new mesh.
    /// </summary>
    private static MeshRenderer AddBlock(string name, Vector3 position, Vector3 size, Color color)
    {
        var builder = new MeshBuilder { Color = color };
        builder.AddBox(size, Vector2.One);
        var renderer = new SceneObject(name).AddComponent<MeshRenderer>();
        renderer.Transform.Position = position;
        renderer.Mesh = builder.ToMesh();
        return renderer;
    }
}
