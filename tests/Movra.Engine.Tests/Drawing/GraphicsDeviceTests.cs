/*
 * Draws textured squares through an orthographic camera and compares pixels of the result. The
 * Quad helper registers itself with the scene renderer when it is built, and the renderer then
 * calls its Draw method while TakePicture renders the camera. One test checks layers, queue order
 * and texture direction, the other that a packed picture draws exactly like the PNG made from the
 * same pixels.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Movra.Engine.Assets;
using Movra.Engine.Drawing;
using Movra.Engine.Tests.Assets;

namespace Movra.Engine.Tests.Drawing;

public class GraphicsDeviceTests : WindowTest
{
    [WindowFact]
    public void Cameras_respect_layers_and_draw_order_with_textures_upright()
    {
        _ = Window;
        var camera = new SceneObject("camera").AddComponent<Camera>();
        camera.Transform.Position = new Vector3(0, 0, -5);
        camera.IsOrthographic = true;
        camera.Background = new Color(0, 0, 1);
        camera.CullingMask = 1 << Layers.UI;

        // The lower row of the texture is red, the upper one green.
        var texture = new Texture(new Bitmap(1, 2, [255, 0, 0, 255, 0, 255, 0, 255])) { IsSmooth = false };
        // The textured square is created first but has the higher queue. If creation order
        // decided, the wider white square would cover it.
        _ = new Quad(Layers.UI, 3001, new Rect(-1, -1, 1, 2), texture);
        _ = new Quad(Layers.UI, 3000, new Rect(-1, -1, 1.5f, 2), null);
        _ = new Quad(Layers.Default, 3002, new Rect(-1, -1, 2, 2), null);

        var image = TakePicture(camera);

        Assert.Equal(new Color(1, 0, 0), image[6, 6]);
        Assert.Equal(new Color(0, 1, 0), image[6, 26]);
        Assert.Equal(Color.White, image[19, 16]);
        // The square on the default layer would cover this pixel in white. Blue shows that the
        // culling mask left it out.
        Assert.Equal(new Color(0, 0, 1), image[29, 16]);
    }

    [WindowFact]
    public void A_packed_picture_looks_like_its_file_at_every_size()
    {
        _ = Window;
        // The fixed seed gives the same noise in every run, so a failure can be repeated.
        var random = new Random(5);
        var pixels = new Bitmap(48, 40);
        random.NextBytes(pixels.Rgba);
        var files = new MemorySource();
        files.Add("plain.png", pixels.ToPng());
        files.Add("packed.pixels", PackedPicture.Pack(pixels));
        AssetStore.Current.Mount(files);
        var camera = new SceneObject("camera").AddComponent<Camera>();
        camera.Transform.Position = new Vector3(0, 0, -5);
        camera.IsOrthographic = true;
        foreach (var size in (float[])[2, 0.7f, 0.2f])
        {
            var images = new List<byte[]>();
            foreach (var name in (string[])["plain", "packed"])
            {
                var quad = new Quad(Layers.Default, 3000, new Rect(-size / 2, -size / 2, size, size),
                    AssetStore.Current.Load<Texture>(name));
                images.Add(TakePicture(camera).Rgba);
                // A square stays registered until it is removed, and would otherwise show up in
                // the next picture as well.
                SceneRenderer.Current.Remove(quad);
            }
            // Two pictures without the noise could also be equal, so at least one channel must
            // have a value between the extremes.
            Assert.Contains(images[0], channel => channel is not (0 or 255));
            Assert.Equal(images[0], images[1]);
        }
    }

    /// <summary>
    /// The fields are laid out in memory in this order, which must match the attributes given to
    /// the vertex buffer: position, texture coordinates, colour.
    /// </summary>
    [StructLayout(LayoutKind.Sequential)]
    private readonly record struct Vertex(Vector3 Position, Vector2 Uv, uint Color);

    private sealed class Quad : IDrawable
    {
        private readonly VertexBuffer _vertices = new(dynamic: true, VertexAttribute.Position, VertexAttribute.Uv,
            VertexAttribute.Color);
        private readonly Texture? _texture;

        public Quad(int layer, int queue, Rect area, Texture? texture)
        {
            (Layer, RenderQueue, _texture) = (layer, queue, texture);
            // The corners run from lower left over upper left and upper right to lower right. The
            // lower edge has the texture coordinate 0, so the first row of a bitmap ends up at the
            // bottom.
            _vertices.Write<Vertex>(
            [
                new(new(area.X, area.Y, 0), new(0, 0), uint.MaxValue),
                new(new(area.X, area.Top, 0), new(0, 1), uint.MaxValue),
                new(new(area.Right, area.Top, 0), new(1, 1), uint.MaxValue),
                new(new(area.Right, area.Y, 0), new(1, 0), uint.MaxValue),
            ]);
            // Registering comes last, when the vertices are written and the square can be drawn.
            SceneRenderer.Current.Add(this);
        }

        public int Layer { get; }

        public int RenderQueue { get; }

        public void Draw(in DrawContext context)
        {
            var shader = Shader.Find("Unlit/Transparent Colored");
            shader.Use();
            shader.Set(Shader.World, Matrix4x4.Identity);
            shader.Set(Shader.MainColor, Color.White);
            shader.Set(Shader.MainTexture, _texture);
            _vertices.DrawQuads(0, 1);
        }
    }
}
