using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Movra.Engine.Drawing;

public sealed partial class SceneRenderer
{
    // Depth runs from 0 to 1 in our matrices and from -1 to 1 on the device.
    internal static readonly Matrix4x4 ToDevice = new(1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 2, 0, 0, 0, -1, 1);

    private static readonly ShaderProperty s_viewProjection = "viewProjection";
    private static readonly ShaderProperty s_time = "time";
    private static readonly ShaderProperty s_eye = "eye";
    private static readonly ShaderProperty s_screenSize = "screenSize";

    private readonly List<Item> _visible = [];

    /// <summary>Off while nobody can see the window.</summary>
    public bool IsOn { get; set; } = true;

    /// <summary>
    /// What fills the window in this frame, by its camera and queue: whatever would be drawn there before it is left
    /// out.
    /// </summary>
    internal (Camera Camera, int Queue)? Occluder { get; set; }

    internal void DrawFrame()
    {
        if (!IsOn)
            return;
        GraphicsDevice.Current.BeginFrame();
        var globals = ShaderGlobals.Current;
        // Winds and waves repeat after a while, so that the number stays exact.
        globals.Set(s_time, new Vector4((float)(Time.Now % 3600), 0, 0, 0));
        FindStatic();
        Lights.Current.BeginFrame(globals);
        SortCameras();
        for (var i = 0; i < _cameras.Count; i++)
            Draw(_cameras[i]);
    }

    /// <summary>
    /// What the window shows now, as a picture of its own: softly blurred for the backdrop of a dialog, or sharp.
    /// Release it when it isn't needed any more. Without a window it is empty.
    /// </summary>
    /// <param name="height">In pixels; the width follows the window.</param>
    public RenderTexture CaptureScreen(int height, int blurs = 0)
    {
        var screen = GameHost.Current.Application;
        var picture = new RenderTexture(height * screen.ScreenWidth / screen.ScreenHeight, height);
        if (!GameHost.Current.HasWindow)
            return picture;
        foreach (var camera in Cameras)
        {
            if (camera.Target != null)
                continue;
            camera.Target = picture;
            Draw(camera);
            camera.Target = null;
        }
        if (blurs == 0)
            return picture;
        var scratch = new RenderTexture(picture.Width, picture.Height, hasDepth: false);
        Blur.Apply(picture, scratch, blurs);
        scratch.Release();
        return picture;
    }

    internal void Draw(Camera camera)
    {
        camera.BeginCulling();
        if (camera.Target == null && Occluder is { } cover && camera.Depth < cover.Camera.Depth)
        {
            BeginTarget(camera);
            return;
        }
        var context = new DrawContext(camera, camera.View, camera.Projection, camera.Transform.Position);
        var globals = ShaderGlobals.Current;
        var ownSun = camera.ShadowReach > 0 ? Lights.Current.Find(camera.Object.Layer) : null;
        if (ownSun is not null)
        {
            var reach = new Vector3(camera.ShadowReach);
            camera.OwnShadows.Refresh(ownSun, new Bounds(context.Eye - reach, context.Eye + reach), globals);
            camera.OwnShadows.Use(globals);
        }
        globals.Set(s_eye, new Vector4(context.Eye, 1));
        globals.Set(s_screenSize, new Vector4(camera.PixelWidth, camera.PixelHeight, 0, 0));
        var isKept = CacheStatic(camera, context, ownSun is null ? Lights.Current.Shadows : camera.OwnShadows);
        BeginTarget(camera);
        SetView(context, default);
        if (isKept)
            camera.StaticScene.Show();
        DrawVisible(context, isKept ? Choice.Dynamic : Choice.All);
        if (camera.Target != null)
            Rlgl.DisableFramebuffer();
        if (ownSun is not null)
            Lights.Current.Shadows.Use(globals);
    }

    /// <param name="offset">Moves the picture, in pixels.</param>
    private static void SetView(in DrawContext context, Vector2 offset)
    {
        var matrix = context.View * context.Projection * ToDevice;
        if (offset != default)
            matrix *= Matrix4x4.Identity with
            {
                M41 = 2 * offset.X / context.Camera.PixelWidth,
                M42 = 2 * offset.Y / context.Camera.PixelHeight,
            };
        ShaderGlobals.Current.Set(s_viewProjection, matrix);
    }

    private static void BeginTarget(Camera camera)
    {
        if (camera.Target != null)
            camera.Target.Begin();
        else
            TargetWindow(camera);
        Clear(camera);
    }

    private static void TargetWindow(Camera camera)
    {
        Rlgl.DisableFramebuffer();
        Rlgl.Viewport(0, 0, camera.PixelWidth, camera.PixelHeight);
    }

    private static void Clear(Camera camera)
    {
        if (camera.Clear == CameraClear.Nothing)
            return;
        GraphicsDevice.Current.DepthWrite = true;
        var keepColor = camera.Clear == CameraClear.Depth;
        if (keepColor)
            Rlgl.ColorMask(false, false, false, false);
        var (r, g, b, a) = camera.Background;
        Rlgl.ClearColor((byte)(r * a * 255), (byte)(g * a * 255), (byte)(b * a * 255), (byte)(a * 255));
        Rlgl.ClearScreenBuffers();
        if (keepColor)
            Rlgl.ColorMask(true, true, true, true);
    }

    private void DrawVisible(in DrawContext context, Choice choice)
    {
        _visible.Clear();
        var firstQueue = Occluder is { } cover && cover.Camera == context.Camera ? cover.Queue : int.MinValue;
        for (var i = 0; i < _drawables.Count; i++)
        {
            var drawable = _drawables[i];
            if ((context.Camera.CullingMask >> drawable.Layer & 1) == 0)
                continue;
            if (choice != Choice.All && (choice == Choice.Static) != drawable is MeshRenderer { IsCached: true })
                continue;
            if (drawable.RenderQueue is var queue && queue >= firstQueue && drawable.IsSeen(context))
                _visible.Add(new Item(drawable, queue, drawable.GetOrder(context), i));
        }
        _visible.Sort(Item.InOrder);
        var (start, end) = choice == Choice.All && context.Camera.Target == null && context.Camera.IsOrthographic
            ? context.Camera.StaticWidgets.Choose(_visible, context) : default;
        DrawVisible(context, 0, start);
        if (end > start)
            DrawStaticWidgets(context, start, end);
        DrawVisible(context, end, _visible.Count);
        _visible.Clear();
    }

    private void DrawStaticWidgets(in DrawContext context, int start, int end)
    {
        var (camera, kept) = (context.Camera, context.Camera.StaticWidgets);
        if (kept.Begin(camera.PixelWidth, camera.PixelHeight))
        {
            DrawVisible(context, start, end);
            kept.End(CollectionsMarshal.AsSpan(_visible)[start..end], context);
            TargetWindow(camera);
        }
        kept.Show();
    }

    private void DrawVisible(in DrawContext context, int start, int end)
    {
        for (var i = start; i < end; i++)
        {
            var drawable = _visible[i].Drawable;
            try
            {
                drawable.Draw(context);
            }
            catch (Exception e)
            {
                Log.Exception(e, drawable);
            }
        }
    }

    private enum Choice
    {
        All,
        Static,
        Dynamic,
    }

    internal readonly record struct Item(IDrawable Drawable, int Queue, float Order, int Index)
    {
        public static readonly Comparison<Item> InOrder = static (a, b) =>
            a.Queue != b.Queue ? a.Queue.CompareTo(b.Queue)
            : a.Order != b.Order ? a.Order.CompareTo(b.Order)
            : a.Index.CompareTo(b.Index);
    }
}
