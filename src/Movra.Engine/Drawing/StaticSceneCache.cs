using System.Numerics;

namespace Movra.Engine.Drawing;

/// <summary>
/// Caches an image of the static objects that a camera sees, with their depths. While none of them changes, each frame
/// starts with this image, and only moving objects are drawn. After some frames without a change, the edges in the
/// image are smoothed: the next frames draw the static objects again, each time shifted by a fraction of a pixel, and
/// the image becomes the average of these drawings.
/// </summary>
internal sealed class StaticSceneCache
{
    public const int FramesToSmooth = FramesBeforeSmoothing + MaxDrawings;

    private const int MaxDrawings = 5;
    private const int FramesBeforeSmoothing = 10;

    private static readonly ShaderProperty s_depth = "depthMap";
    private static readonly Vector2[] s_offsets =
        [new(0, 0), new(-0.25f, 0.375f), new(0.375f, 0.125f), new(-0.375f, -0.125f), new(0.125f, -0.375f)];

    private RenderTexture? _image;
    private RenderTexture? _nextDrawing;
    private long _hash;
    private int _drawingCount;
    private int _stableFrames;

    /// <summary>Shift of the next drawing in pixels.</summary>
    public Vector2 Offset => s_offsets[_drawingCount];

    /// <summary>
    /// Stores the hash of the static objects and returns whether caching is worth it. While the hash keeps changing,
    /// everything is drawn in each frame anyway, so a cache would be useless.
    /// </summary>
    public bool UpdateHash(long hash)
    {
        _stableFrames = hash == _hash ? _stableFrames + 1 : 0;
        if (_stableFrames == 0)
            _drawingCount = 0;
        _hash = hash;
        return _stableFrames >= 2;
    }

    /// <summary>
    /// Prepares the image for this frame. If this returns true, draw the static objects and then call <see
    /// cref="End"/>.
    /// </summary>
    public bool Begin(int width, int height)
    {
        if (_image == null || (_image.Width, _image.Height) != (width, height) || !_image.IsCreated)
        {
            Dispose();
            _image = RenderTexture.CreateWithReadableDepth(width, height);
            _nextDrawing = new RenderTexture(width, height);
            _drawingCount = 0;
        }
        // Smooths the image only after some frames without changes. In a scene that changes often, smoothing would be
        // wasted.
        if (_drawingCount == MaxDrawings || (_drawingCount > 0 && _stableFrames < FramesBeforeSmoothing))
            return false;
        (_drawingCount == 0 ? _image : _nextDrawing!).Begin();
        return true;
    }

    public void End()
    {
        if (_drawingCount > 0)
        {
            _image!.Begin();
            var shader = Shader.Find("Average");
            shader.Use();
            shader.Set(Shader.MainTexture, _nextDrawing);
            shader.Set(Shader.MainColor, new Color(1, 1, 1, 1f / (_drawingCount + 1)));
            GraphicsDevice.Current.DrawFullscreenQuad();
        }
        _drawingCount++;
    }

    /// <summary>Copies the colours and depths of the image to the target.</summary>
    public void DrawImage()
    {
        var shader = Shader.Find("Kept");
        shader.Use();
        shader.Set(Shader.MainTexture, _image);
        shader.SetTexture(s_depth, _image!.DepthId);
        GraphicsDevice.Current.DrawFullscreenQuad();
    }

    public void Dispose()
    {
        _image?.Release();
        _nextDrawing?.Release();
        (_image, _nextDrawing) = (null, null);
    }
}
