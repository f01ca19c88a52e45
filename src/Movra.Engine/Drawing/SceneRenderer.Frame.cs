using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Movra.Engine.Drawing;

public sealed partial class SceneRenderer
{
    // Converts depths from the engine's range (0 to 1) to that of the graphics device (-1 to 1).
    internal static readonly Matrix4x4 DepthToDevice = new(1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 2, 0, 0, 0, -1, 1);

    private static readonly ShaderProperty s_viewProjection = "viewProjection";
    private static readonly ShaderProperty s_time = "time";
    private static readonly ShaderProperty s_eye = "eye";
    private static readonly ShaderProperty s_screenSize = "screenSize";

    private readonly List<VisibleDrawable> _visible = [];

    /// <summary>Whether to draw at all. Off while the window is minimised.</summary>
    public bool IsEnabled { get; set; } = true;

    /// <summary>
    /// The camera and render queue of an object that covers the whole window in this frame. Nothing behind this object
    /// is drawn.
    /// </summary>
    internal (Camera Camera, int Queue)? Occluder { get; set; }

    internal void DrawFrame()
    {
        if (!IsEnabled)
            return;
        GraphicsDevice.Current.BeginFrame();
        var globals = ShaderGlobals.Current;
        // The time restarts every hour, because a large number would be too imprecise for animated shaders.
        globals.Set(s_time, new Vector4((float)(Time.Now % 3600), 0, 0, 0));
        UpdateStaticMeshes();
        Lights.Current.BeginFrame(globals);
        SortCameras();
        for (var i = 0; i < _cameras.Count; i++)
            Draw(_cameras[i]);
    }

    /// <summary>
    /// Draws the content of the window to a new texture, and blurs it the given number of times. Release the texture
    /// when it is no longer needed. Without a window, the texture is empty.
    /// </summary>
    /// <param name="height">Height in pixels. The width follows from the shape of the window.</param>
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
        camera.RaiseCulling();
        if (camera.Target == null && Occluder is { } occluder && camera.Depth < occluder.Camera.Depth)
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
        var isCached = CacheStatic(camera, context, ownSun is null ? Lights.Current.Shadows : camera.OwnShadows);
        BeginTarget(camera);
        SetView(context, default);
        if (isCached)
            camera.StaticScene.DrawImage();
        DrawVisible(context, isCached ? DrawFilter.Dynamic : DrawFilter.All);
        if (camera.Target != null)
            Rlgl.DisableFramebuffer();
        if (ownSun is not null)
            Lights.Current.Shadows.Use(globals);
    }

    /// <param name="offset">Shift of the image in pixels.</param>
    private static void SetView(in DrawContext context, Vector2 offset)
    {
        var matrix = context.View * context.Projection * DepthToDevice;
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

    private void DrawVisible(in DrawContext context, DrawFilter filter)
    {
        _visible.Clear();
        var firstQueue = Occluder is { } occluder && occluder.Camera == context.Camera ? occluder.Queue : int.MinValue;
        for (var i = 0; i < _drawables.Count; i++)
        {
            var drawable = _drawables[i];
            if ((context.Camera.CullingMask >> drawable.Layer & 1) == 0)
                continue;
            if (filter != DrawFilter.All
                && (filter == DrawFilter.Static) != drawable is MeshRenderer { IsCached: true })
                continue;
            if (drawable.RenderQueue is var queue && queue >= firstQueue && drawable.IsInView(context))
                _visible.Add(new VisibleDrawable(drawable, queue, drawable.GetOrder(context), i));
        }
        _visible.Sort(VisibleDrawable.ByDrawingOrder);
        var (start, end) = filter == DrawFilter.All && context.Camera.Target == null && context.Camera.IsOrthographic
            ? context.Camera.StaticWidgets.ChooseBatches(_visible, context) : default;
        DrawVisible(context, 0, start);
        if (end > start)
            DrawStaticWidgets(context, start, end);
        DrawVisible(context, end, _visible.Count);
        _visible.Clear();
    }

    private void DrawStaticWidgets(in DrawContext context, int start, int end)
    {
        var (camera, cache) = (context.Camera, context.Camera.StaticWidgets);
        if (cache.Begin(camera.PixelWidth, camera.PixelHeight))
        {
            DrawVisible(context, start, end);
            cache.End(CollectionsMarshal.AsSpan(_visible)[start..end], context);
            TargetWindow(camera);
        }
        cache.DrawImage();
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

    private enum DrawFilter
    {
        All,
        Static,
        Dynamic,
    }

    internal readonly record struct VisibleDrawable(IDrawable Drawable, int Queue, float Order, int Index)
    {
        public static readonly Comparison<VisibleDrawable> ByDrawingOrder = static (a, b) =>
            a.Queue != b.Queue ? a.Queue.CompareTo(b.Queue)
            : a.Order != b.Order ? a.Order.CompareTo(b.Order)
            : a.Index.CompareTo(b.Index);
    }
}
