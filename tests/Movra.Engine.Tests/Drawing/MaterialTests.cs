/*
 * Checks the look of shaders, materials, lines and trails by drawing small scenes and reading
 * single pixels. Most scenes have a blue background, so a blue share in a pixel tells how much of
 * the background shows through. Two tests place a changed object beside an unchanged twin that
 * shares its template or mesh, which proves that a change stays with one object. Colours are
 * compared with a small tolerance, through AssertColor or IsNear.
 */
using System.Numerics;
using Movra.Engine.Assets;
using Movra.Engine.Drawing;
using Movra.Engine.Drawing.Shapes;

namespace Movra.Engine.Tests.Drawing;

public class MaterialTests : WindowTest
{
    [WindowFact]
    public void Every_shader_compiles()
    {
        _ = Window;
        foreach (var name in ShaderLibrary.Current.Names.ToArray())
            Shader.Find(name).Use();
    }

    // Draws an orange picture on a blue background. Each case lists a shader, its settings, and the colours expected in
    // the middle and near a corner of the picture.
    [WindowFact]
    public void Shader_values_have_the_expected_effect()
    {
        (string Shader, Action<Material> Set, string Middle, string Corner)[] cases =
        [
            ("Unlit/Transparent", _ => { }, "FF8000", "FF8000"),
            ("Unlit/Transparent", m => m.Color = new Color(1, 0, 0, 0.5f), "800080", "800080"),
            ("Transparent Colored with Border", m => m.Set("_EffectAmount", 1), "979797", "979797"),
            ("MaskScreenCircle", m => m.Set("_Ps", new Vector4(0.5f, 0.5f, 0.5f, 0.1f)), "0000FF", "FF8000"),
            ("MaskScreenCircle", m => m.Set("_Ps", new Vector4(0.5f, 0.5f, 0, 0)), "FF8000", "FF8000"),
            ("MaskScreenRect", m => m.Set("_Ps", new Vector4(0.5f, 0.5f, 0.1f, 0.1f)), "0000FF", "FF8000"),
            ("Particles/Additive", _ => { }, "FF80FF", "FF80FF"),
            ("Sprites/Dial", m => m.Set("_Angle", 90), "", "FF8000"),
            ("Sprites/Dial", m => m.Set("_Angle", 0), "0000FF", "0000FF"),
        ];
        _ = Window;
        var camera = new SceneObject("camera").AddComponent<Camera>();
        camera.Transform.Position = new Vector3(0, 0, -5);
        (camera.IsOrthographic, camera.Background) = (true, new Color(0, 0, 1));
        var picture = new SceneObject("picture").AddComponent<Billboard>();
        picture.Size = new Vector2(2, 2);
        // One orange pixel fills the picture, which makes the expected colours easy to work out.
        // Half transparent red keeps the red, removes the green and mixes with blue to 800080.
        // Adding orange to blue gives FF80FF. The grey 979797 agrees with the usual brightness
        // weights: 0.299 * 255 + 0.587 * 128 is about 151, or 97 in hexadecimal.
        picture.Texture = new Texture(new Bitmap(1, 1, [255, 128, 0, 255]));

        foreach (var (shader, set, middle, corner) in cases)
        {
            // A new material for each case keeps the settings of one case out of the next.
            picture.Material = new Material(shader);
            set(picture.Material);
            var image = TakePicture(camera);
            // An empty string means that the middle is not checked, as for the dial at 90 degrees.
            if (middle.Length > 0)
                AssertColor(middle, image[16, 16]);
            AssertColor(corner, image[28, 29]);

            void AssertColor(string expected, Color actual)
            {
                Assert.True(Color.TryParseHex(expected, out var color));
                var difference = Vector3.Abs(new Vector3(color.R - actual.R, color.G - actual.G, color.B - actual.B));
                // The three channel differences are added up, so the limit of 0.04 allows about 10
                // of 255 steps in total. This absorbs rounding, such as 128 / 255 = 0.502 for one
                // half.
                Assert.True(difference.X + difference.Y + difference.Z < 0.04f,
                    $"{shader}: {actual.ToHex()} instead of {expected}");
            }
        }
    }

    [WindowFact]
    public void Tint_flash_and_fade_change_one_figure_but_not_its_twin()
    {
        _ = Window;
        var camera = new SceneObject("camera").AddComponent<Camera>();
        camera.Transform.Position = new Vector3(0, 0, -5);
        (camera.IsOrthographic, camera.Background) = (true, new Color(0, 0, 1));
        var template = AssetStore.Current.Templates.Parse(
            "figure",
            """<object><Toon/><joint><ball size="0.9 0.9 0.9" color="FF0000" glow="1" shade="0"/></joint></object>""",
            []);
        // Both figures come from the same template, so a change written to something they share
        // would also show on the twin.
        var figure = template.Instantiate().Need<Toon>();
        (figure.Transform.Position, template.Instantiate().Transform.Position) =
            (new Vector3(-0.5f, 0, 0), new Vector3(0.5f, 0, 0));

        (Action Change, float Red, float Blue)[] steps =
        [
            (() => figure.Tint = new Color(0.25f, 0.5f, 0.5f), 0.5f, 0),
            (() => figure.Flash = 1, 1, 1),
            (() => figure.Alpha = 0, 0, 1),
            (() => (figure.Alpha, figure.Flash) = (1, 0), 0.5f, 0),
        ];
        // The steps build on each other. The tint of 0.25 halves the red, the full flash turns the
        // figure white, and alpha 0 leaves the blue background. The last step takes back flash and
        // alpha but not the tint, so the red must return to 0.5 and not to 1.
        foreach (var (change, red, blue) in steps)
        {
            change();
            var image = TakePicture(camera);
            Assert.Equal((red, blue), (image[8, 16].R, image[8, 16].B), IsNear);
            // The twin must stay pure red after every step.
            Assert.Equal((1f, 0f), (image[24, 16].R, image[24, 16].B), IsNear);
        }
    }

    [WindowFact]
    public void A_model_fades_and_is_tinted_by_its_own_material()
    {
        _ = Window;
        // White ambient light from all sides lets the mesh show its full red, which the twin's
        // expected value of 1 relies on.
        Lights.Current.Settings = new RenderSettings().WithFlatAmbient(Color.White);
        var camera = new SceneObject("camera").AddComponent<Camera>();
        camera.Transform.Position = new Vector3(0, 0, -5);
        (camera.IsOrthographic, camera.Background) = (true, new Color(0, 0, 1));
        var builder = new MeshBuilder { Color = new Color(1, 0, 0) };
        builder.AddBox(Vector3.One, Vector2.One);
        var (model, twin) = (AddModel(-0.5f), AddModel(0.5f));
        // Both renderers use the same mesh, so a difference between them can come only from the
        // model's own material.
        twin.Mesh = model.Mesh = builder.ToMesh();

        model.OwnMaterial.Shader = Shader.Find("Unlit/Texture-Fade");
        model.OwnMaterial.Set("_Fade", 0.5f);
        var image = TakePicture(camera);
        // Half of the red model mixes with half of the blue background.
        Assert.Equal((0.5f, 0.5f), (image[8, 20].R, image[8, 20].B), IsNear);
        Assert.Equal((1f, 0f), (image[24, 20].R, image[24, 20].B), IsNear);

        model.OwnMaterial.Shader = Shader.Find("Unlit/TextureWithHue");
        model.OwnMaterial.Set("_TintColor", new Color(0.25f, 0.5f, 0.5f, 0.5f));
        image = TakePicture(camera);
        // The tint of 0.25 again gives half the red. Blue is back at 0, so the fade set for the
        // previous shader no longer has an effect.
        Assert.Equal((0.5f, 0f), (image[8, 20].R, image[8, 20].B), IsNear);

        static MeshRenderer AddModel(float x)
        {
            var renderer = new SceneObject("unit").AddComponent<MeshRenderer>();
            renderer.Transform.Position = new Vector3(x, 0, 0);
            return renderer;
        }
    }

    [WindowFact]
    public void Lines_and_trails_are_drawn()
    {
        _ = Window;
        var camera = new SceneObject("camera").AddComponent<Camera>();
        camera.Transform.Position = new Vector3(0, 0, -5);
        camera.IsOrthographic = true;

        var line = new SceneObject("line").AddComponent<Line>();
        line.Set(new Vector3(-1, 0.5f, 0), new Vector3(1, 0.5f, 0));
        (line.StartColor, line.EndColor, line.StartWidth, line.EndWidth) =
            (new Color(1, 0, 0), new Color(0, 1, 0), 0.3f, 0.3f);
        var trail = new SceneObject("trail").AddComponent<Trail>();
        (trail.Time, trail.Height, trail.StartColor, trail.EndColor) = (10, 0.5f, Color.White, Color.White);
        trail.Transform.Position = new Vector3(-1, -0.75f, 0);
        // The trail needs a frame at its starting point before it moves, or it would have no left
        // end to be drawn from. Its time of 10 is far longer than this run, so that end has not
        // expired when the picture is taken.
        Window.Game.Run(0.1f);
        trail.Transform.Position = new Vector3(1, -0.75f, 0);

        var image = TakePicture(camera);
        // The two ends are checked for different colours, which also proves that the line runs
        // from its start on the left to its end on the right.
        Assert.True(image[2, 24].R > 0.9f && image[29, 24].G > 0.9f, "no line");
        // The trail's object is at height -0.75, and row 8 lies near -0.5, so the trail must reach
        // upwards from its object.
        Assert.Equal(Color.White, image[16, 8]);
        // The middle row lies between line and trail, and neither may spread into it.
        Assert.Equal(0, image[16, 16].R);
    }

    /// <summary>
    /// Adds up both differences, so (0.502, 0.498) is near (0.5, 0.5) with a sum of 0.004. The
    /// limit of 0.03 is about 7 of 255 steps for both channels together.
    /// </summary>
    private static bool IsNear((float, float) a, (float, float) b) =>
        MathF.Abs(a.Item1 - b.Item1) + MathF.Abs(a.Item2 - b.Item2) < 0.03f;
}
