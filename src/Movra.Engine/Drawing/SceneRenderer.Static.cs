namespace Movra.Engine.Drawing;

public sealed partial class SceneRenderer
{
    /// <summary>
    /// Minimum number of vertices for caching. Drawing fewer is faster than copying a cached image to the screen.
    /// </summary>
    private const int MinCachedVertices = 6000;

    /// <summary>Determines which meshes are moving and which are static.</summary>
    private void UpdateStaticMeshes()
    {
        var frame = Time.Frame;
        foreach (var drawable in _drawables)
            if (drawable is MeshRenderer renderer)
                renderer.UpdateStaticState(frame);
    }

    /// <summary>
    /// Updates the camera's cached image of static objects. Returns false if there is none, so that everything has to
    /// be drawn.
    /// </summary>
    private bool CacheStatic(Camera camera, in DrawContext context, ShadowMap shadows)
    {
        // Only caches images with an opaque background, because smoothing would make a transparent one partly opaque.
        if (camera.Clear != CameraClear.Color || (camera.Target != null && camera.Background.A < 1))
            return false;
        var hash = HashStatic(context, out var vertices);
        if (vertices < MinCachedVertices)
            return false;
        hash = CombineHash(CombineHash(hash, shadows.RedrawCount),
            HashCode.Combine(context.View, context.Projection, camera.CullingMask, camera.PixelWidth,
                camera.PixelHeight, camera.Background));
        var cache = camera.StaticScene;
        if (!cache.UpdateHash(hash))
            return false;
        if (!cache.Begin(camera.PixelWidth, camera.PixelHeight))
            return true;
        Clear(camera);
        SetView(context, cache.Offset);
        DrawVisible(context, DrawFilter.Static);
        cache.End();
        return true;
    }

    /// <summary>
    /// Returns a hash of the static objects that a camera sees. It changes when their appearance or their light does.
    /// </summary>
    private long HashStatic(in DrawContext context, out int vertices)
    {
        var hash = 0L;
        var layers = 0;
        vertices = 0;
        foreach (var drawable in _drawables)
        {
            if (drawable is not MeshRenderer { IsCached: true } renderer
                || (context.Camera.CullingMask >> renderer.Object.Layer & 1) == 0
                || !context.CanSee(renderer.Bounds))
                continue;
            hash = CombineHash(hash, renderer.VisualHash);
            layers |= 1 << renderer.Object.Layer;
            vertices += renderer.Mesh!.Triangles.Length;
        }
        return CombineHash(hash, Lights.Current.GetVisualHash(layers));
    }

    internal static long CombineHash(long hash, long next) => unchecked((hash ^ next) * 0x100000001b3 + (next >> 17));
}
