/*
 * Renders small UI scenes in a 64 x 64 window and compares single pixels or whole pictures with
 * expected colours. CreateRoot makes one UI unit equal one pixel, with the origin in the middle,
 * so a pixel index is the UI position plus 32, counted from the lower left. Textures are mostly
 * plain white, so that a widget's own colour is what arrives on screen. TakePicture draws through
 * the root's camera into an image, while the cache test also reads the window itself.
 */
using System.Numerics;
using Movra.Engine.Assets;
using Movra.Engine.Drawing;
using Movra.Engine.Tests.Drawing;
using Movra.Engine.Widgets;

namespace Movra.Engine.Tests.Widgets;

public class WidgetDrawingTests() : WindowTest(Size, Size)
{
    private const int Size = 64;

    /// <summary>
    /// The fixed seed makes a failing layout repeatable. xUnit creates a new instance per test, so
    /// one test's random calls don't shift those of another, but adding a call within a test
    /// changes its later layouts.
    /// </summary>
    private readonly Random _random = new(7);

    [WindowFact]
    public void Widgets_drawn_in_batches_still_cover_each_other_in_order()
    {
        var root = CreateRoot();
        // Several textures force the batching to deal with widgets that can't share a draw call,
        // although they look the same.
        var textures = Enumerable.Range(0, 3)
            .Select(_ => new Texture(new Bitmap(1, 1, [255, 255, 255, 255]))).ToArray();
        var pictures = new List<Picture>();
        for (var i = 0; i < 60; i++)
        {
            var picture = new SceneObject($"{i}", root.Object).AddComponent<Picture>();
            picture.Texture = textures[_random.Next(3)];
            picture.Color = new Color(_random.Next(5) / 4f, _random.Next(5) / 4f, _random.Next(5) / 4f);
            PlaceRandomly(picture);
            pictures.Add(picture);
        }

        ComparePixels();
        // Three textures need at least three draw calls, and drawing the 60 pictures one by one
        // would take 60.
        Assert.InRange(root.Panel.DrawCalls, 3, 45);
        foreach (var picture in pictures.Where((_, i) => i % 5 == 0))
            PlaceRandomly(picture);
        ComparePixels();
        // These steps cover the ways a picture can change its place in the order or drop out of
        // it: a higher depth, an inactive object and zero alpha.
        pictures[3].Depth = 1;
        pictures[5].Object.SetActive(false);
        pictures[8].Alpha = 0;
        ComparePixels();

        void ComparePixels()
        {
            var pixels = TakePicture(root.Camera!, Size);
            for (var y = 0; y < Size; y++)
                for (var x = 0; x < Size; x++)
                    Assert.Equal(FindExpectedColor(x, y), pixels[x, y].ToHex());
        }

        string FindExpectedColor(int x, int y)
        {
            // Takes the centre of the pixel and moves the origin from the lower left corner to the
            // middle of the window, where local positions start.
            var point = new Vector2(x + 0.5f - Size / 2f, y + 0.5f - Size / 2f);
            // OrderBy is stable, so among equal depths the picture created last wins, just as
            // later siblings are drawn over earlier ones.
            var top = pictures.OrderBy(p => p.Depth).LastOrDefault(p => p.Object.ActiveSelf && p.Alpha > 0
                && p.LocalRect.Contains(point - new Vector2(p.Transform.LocalPosition.X, p.Transform.LocalPosition.Y)));
            return top == null ? "000000" : top.Color.ToHex();
        }
    }

    [WindowFact]
    public void Widgets_drawn_from_a_cache_look_like_freshly_drawn_ones()
    {
        var root = CreateRoot();
        var textures = Enumerable.Range(0, 5)
            .Select(_ => new Texture(new Bitmap(1, 1, [255, 255, 255, 255]))).ToArray();
        var pictures = new List<Picture>();
        for (var i = 0; i < 40; i++)
        {
            var picture = new SceneObject($"{i}", root.Object).AddComponent<Picture>();
            (picture.Texture, picture.Alpha) = (textures[i % 5], 0.6f);
            picture.Color = new Color(_random.Next(5) / 4f, _random.Next(5) / 4f, _random.Next(5) / 4f);
            PlaceRandomly(picture);
            pictures.Add(picture);
        }

        ComparePixels();
        // Forty pictures with five alternating textures can't share one call, so a single call
        // shows that the window got a stored image. The count must be read right after the
        // screenshot in ComparePixels.
        Assert.Equal(1, GraphicsDevice.Current.DrawCalls);
        // A change made while the whole UI is inactive must not be missed when it comes back.
        // Picture 39 is the last one, so nothing covers it.
        root.Object.SetActive(false);
        pictures[39].Color = new Color(1 - pictures[39].Color.R, 0.5f, 0.5f);
        root.Object.SetActive(true);
        ComparePixels();
        pictures[20].Color = new Color(1, 0, 0);
        ComparePixels();
        // Changes the picture in consecutive frames, so the comparison afterwards runs on a UI
        // that has just been in motion.
        for (var frame = 0; frame < 5; frame++)
        {
            PlaceRandomly(pictures[30]);
            Window.RunFrame(0.01f);
        }
        ComparePixels();

        void ComparePixels()
        {
            // The picture is drawn first and serves as the expectation. The camera's target is
            // then reset to null, so that the screenshot shows what the camera draws to the
            // window.
            var expected = TakePicture(root.Camera!, Size);
            root.Camera!.Target = null;
            var screenshot = Window.TakeScreenshot();
            // Blending through an intermediate image may round differently, so a colour distance
            // below 0.03, about 7 of 255 steps, is accepted.
            for (var y = 0; y < Size; y++)
                for (var x = 0; x < Size; x++)
                    Assert.True(Distance(expected[x, y], screenshot[x, y]) < 0.03f,
                        $"{screenshot[x, y]} instead of {expected[x, y]} at {x}, {y}");
        }

        static float Distance(Color a, Color b) => new Vector3(a.R - b.R, a.G - b.G, a.B - b.B).Length();
    }

    [WindowFact]
    public void Panels_clip_and_fade_and_grey_widgets_lose_their_colour()
    {
        var root = CreateRoot();
        var panel = new SceneObject("panel", root.Object).AddComponent<Panel>();
        (panel.Width, panel.Height, panel.Clips) = (32, 32, true);
        var red = new SceneObject("red", panel.Object).AddComponent<ColorBox>();
        (red.Width, red.Height, red.Color) = (64, 64, new Color(1, 0, 0));

        // The panel covers pixels 16 to 47 in both directions. The samples lie left of it, inside
        // it and above it, so only the middle one shows the larger red box.
        Assert.Equal(["000000", "FF0000", "000000"], Colors());
        panel.Alpha = 0.5f;
        Assert.Equal(["000000", "800000", "000000"], Colors());
        panel.Alpha = 1;
        red.Grey = true;
        // Moves the box up by 40, so its lower edge is at pixel 40: row 42 is still covered and
        // row 19 is empty. Grey turns pure red into its luminance, 0.299 * 255 = 76 or 4C.
        panel.MoveContent(new Vector2(0, 40));
        Assert.Equal(["000000", "4C4C4C", "000000"], Colors());
        Assert.Equal("000000", TakePicture(root.Camera!, Size)[32, 19].ToHex());
        (red.Grey, red.Bright, red.Color) = (false, true, new Color(0.4f, 0, 0));
        // Bright raises a red of 0.4, which is 102, to 153 or 99.
        Assert.Equal("990000", TakePicture(root.Camera!, Size)[32, 42].ToHex());

        string[] Colors()
        {
            var pixels = TakePicture(root.Camera!, Size);
            return [pixels[12, 38].ToHex(), pixels[32, 42].ToHex(), pixels[32, 51].ToHex()];
        }
    }

    [WindowFact]
    public void A_mask_hides_parts_of_a_picture_and_a_material_changes_how_it_is_drawn()
    {
        var root = CreateRoot();
        var picture = new SceneObject("head", root.Object).AddComponent<Picture>();
        (picture.Width, picture.Height, picture.Color) = (64, 64, new Color(0, 1, 0));
        picture.Texture = new Texture(new Bitmap(4, 4, [.. Enumerable.Repeat((byte)255, 64)])) { IsSmooth = false };
        // Shows a single texel of the picture. The mask must still span the whole widget: if it
        // followed this region too, only its transparent right half would be used and nothing
        // would be visible.
        picture.Uv = new Rect(0.5f, 0.5f, 0.25f, 0.25f);
        picture.Mask = new Texture(new Bitmap(2, 1, [0, 0, 0, 255, 0, 0, 0, 0])) { IsSmooth = false };

        var masked = TakePicture(root.Camera!, Size);
        Assert.Equal(("00FF00", "000000"), (masked[20, 32].ToHex(), masked[44, 32].ToHex()));

        picture.Material = new Material("MaskScreenRect");
        // The first two numbers place the hole as fractions of the screen: 0.25 * 64 = 16 and 0.5
        // * 64 = 32. Pixel 44 is visible again, so this material ignores the picture's mask.
        picture.Material.Set("_Ps", new Vector4(0.25f, 0.5f, 0.1f, 0.1f));
        var withHole = TakePicture(root.Camera!, Size);
        Assert.Equal(("000000", "00FF00"), (withHole[16, 32].ToHex(), withHole[44, 32].ToHex()));
    }

    [WindowFact]
    public void A_grey_widget_removes_the_colour_of_a_camera_picture()
    {
        var root = CreateRoot();
        var camera = new SceneObject("stage").AddComponent<Camera>();
        (camera.CullingMask, camera.Clear, camera.Background) = (0, CameraClear.Color, new Color(1, 0, 0));
        camera.Target = new RenderTexture(8, 8);
        var picture = new SceneObject("figure", root.Object).AddComponent<Picture>();
        (picture.Width, picture.Height, picture.Texture, picture.Grey) = (64, 64, camera.Target, true);
        // Lets the stage camera fill its target before the UI is drawn. With an empty culling mask
        // it draws no objects and leaves only its red background.
        Window.RunFrame(0);

        Assert.Equal("4C4C4C", TakePicture(root.Camera!, Size)[32, 32].ToHex());
    }

    [WindowFact]
    public void A_sprite_layer_draws_thousands_of_rotated_sprites_at_once()
    {
        var root = CreateRoot();
        var layer = new SceneObject("borders", root.Object).AddComponent<SpriteLayer>();
        var white = new Texture(new Bitmap(2, 2, [.. Enumerable.Repeat((byte)255, 16)]));
        layer.Atlas = new SpriteAtlas(white, [new AtlasSprite("line", 0, 0, 2, 2)]);
        for (var i = 0; i < 20_000; i++)
            layer.Set(i, new SpriteInstance("line", new Vector2(-10, 0), 20, 4) { Color = new Color(0, 0, 1) });
        // Replaces sprite 0 with a white one that turns around its left end. It now reaches up
        // from (42, 22) to (42, 42). Without the rotation it would reach right and cover the pixel
        // at (50, 22), which must stay black.
        layer.Set(0,
            new SpriteInstance("line", new Vector2(10, -10), 20, 4) { Pivot = new Vector2(0, 0.5f), Rotation = 90 });

        var pixels = TakePicture(root.Camera!, Size);
        Assert.Equal(("0000FF", "FFFFFF", "000000"),
            (pixels[22, 32].ToHex(), pixels[42, 38].ToHex(), pixels[50, 22].ToHex()));

        layer.Clear();
        Assert.Equal("000000", TakePicture(root.Camera!, Size)[22, 32].ToHex());
    }

    [WindowFact]
    public void An_idle_frame_allocates_nothing()
    {
        var root = CreateRoot();
        for (var i = 0; i < 20; i++)
            new SceneObject($"{i}", root.Object).AddComponent<Label>().Text = "text " + i;
        // The first frames may allocate while layouts and buffers are built. Only the 20 frames
        // after them are measured, and only on this thread.
        for (var i = 0; i < 20; i++)
            Window.RunFrame(1 / 60f);

        var allocatedBefore = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 20; i++)
            Window.RunFrame(1 / 60f);

        Assert.Equal(allocatedBefore, GC.GetAllocatedBytesForCurrentThread());
    }

    private UIRoot CreateRoot()
    {
        // Reading the property is done for its side effect: the window has to exist before the UI
        // root is created.
        _ = Window;
        var root = UIRoot.Create();
        (root.DesignWidth, root.DesignHeight) = (Size, Size);
        root.Camera!.Clear = CameraClear.Color;
        return root;
    }

    /// <summary>
    /// The upper limits are exclusive, so sizes are 2 to 29 and positions 0 to 63. A picture can
    /// stick out of the window but never lies wholly outside it.
    /// </summary>
    private void PlaceRandomly(Picture picture)
    {
        (picture.Width, picture.Height) = (_random.Next(2, 30), _random.Next(2, 30));
        (picture.Left, picture.Bottom) = (_random.Next(Size), _random.Next(Size));
    }
}
