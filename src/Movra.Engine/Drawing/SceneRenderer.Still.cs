namespace Movra.Engine.Drawing;

public sealed partial class SceneRenderer
{
    /// <summary>
    /// With fewer corners than these, drawing them is quicker than putting a kept picture on the screen.
    /// </summary>
    private const int MinCachedCorners = 6000;

    /// <summary>Tells what stands still from what moves.</summary>
    private void FindStatic()
    {
        var frame = Time.Frame;
        foreach (var drawable in _drawables)
            if (drawable is MeshRenderer renderer)
                renderer.Watch(frame);
    }

    /// <summary>
    /// Brings the camera's kept picture up to date. False when it has none: then all has to be drawn.
    /// </summary>
    private bool CacheStatic(Camera camera, in DrawContext context, ShadowMap shadows)
    {
        // Smoothing would fill in the empty ground of a picture.
        if (camera.Clear != CameraClear.Color || (camera.Target != null && camera.Background.A < 1))
            return false;
        var state = HashStatic(context, out var corners);
        if (corners < MinCachedCorners)
            return false;
        state = CombineHash(CombineHash(state, shadows.Redraws), HashCode.Combine(context.View, context.Projection, camera.CullingMask,
            camera.PixelWidth, camera.PixelHeight, camera.Background));
        var kept = camera.StaticScene;
        if (!kept.IsWorthCaching(state))
            return false;
        if (!kept.Begin(camera.PixelWidth, camera.PixelHeight))
            return true;
        Clear(camera);
        SetView(context, kept.Offset);
        DrawVisible(context, Choice.Static);
        kept.End();
        return true;
    }

    /// <summary>
    /// A number that changes with the look of any of the things at rest that a camera sees, and with their light.
    /// </summary>
    private long HashStatic(in DrawContext context, out int corners)
    {
        var state = 0L;
        var layers = 0;
        corners = 0;
        foreach (var drawable in _drawables)
        {
            if (drawable is not MeshRenderer { IsCached: true } renderer
                || (context.Camera.CullingMask >> renderer.Object.Layer & 1) == 0
                || !context.Sees(renderer.Bounds))
                continue;
            state = CombineHash(state, renderer.VisualHash);
            layers |= 1 << renderer.Object.Layer;
            corners += renderer.Mesh!.Triangles.Length;
        }
        return CombineHash(state, Lights.Current.VisualHash(layers));
    }

    internal static long CombineHash(long state, long next) => unchecked((state ^ next) * 0x100000001b3 + (next >> 17));
}
