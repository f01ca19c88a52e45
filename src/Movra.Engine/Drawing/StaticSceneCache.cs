using System.Numerics;

namespace Movra.Engine.Drawing;

/// <summary>
/// What a camera sees of the things that stand still, with its depth. While nothing of it changes, a frame starts from
/// this picture and draws only what moves. The frames after a change make it smoother: each adds one drawing that is
/// moved by a part of a pixel.
/// </summary>
internal sealed class StaticSceneCache
{
    public const int FramesToSmooth = RestBeforeSmoothing + MaxPasses;

    private const int MaxPasses = 5;
    private const int RestBeforeSmoothing = 10;

    private static readonly ShaderProperty s_depth = "depthMap";
    private static readonly Vector2[] s_offsets =
        [new(0, 0), new(-0.25f, 0.375f), new(0.375f, 0.125f), new(-0.375f, -0.125f), new(0.125f, -0.375f)];

    private RenderTexture? _picture;
    private RenderTexture? _pass;
    private long _state;
    private int _passes;
    private int _stableFrames;

    /// <summary>How far the next drawing is moved, in pixels.</summary>
    public Vector2 Offset => s_offsets[_passes];

    /// <summary>
    /// Notes what the picture depends on. False while that keeps changing: then it isn't worth keeping and everything
    /// is drawn anew.
    /// </summary>
    public bool IsWorthCaching(long state)
    {
        _stableFrames = state == _state ? _stableFrames + 1 : 0;
        if (_stableFrames == 0)
            _passes = 0;
        _state = state;
        return _stableFrames >= 2;
    }

    /// <summary>
    /// True when the still things have to be drawn in this frame, after this call, and handed over to <see cref="End"/>.
    /// </summary>
    public bool Begin(int width, int height)
    {
        if (_picture == null || (_picture.Width, _picture.Height) != (width, height) || !_picture.IsCreated)
        {
            Dispose();
            _picture = RenderTexture.WithReadableDepth(width, height);
            _pass = new RenderTexture(width, height);
            _passes = 0;
        }
        // In a lively scene the next change comes before smoothing pays.
        if (_passes == MaxPasses || (_passes > 0 && _stableFrames < RestBeforeSmoothing))
            return false;
        (_passes == 0 ? _picture : _pass!).Begin();
        return true;
    }

    public void End()
    {
        if (_passes > 0)
        {
            _picture!.Begin();
            var shader = Shader.Find("Average");
            shader.Use();
            shader.Set(Shader.MainTexture, _pass);
            shader.Set(Shader.MainColor, new Color(1, 1, 1, 1f / (_passes + 1)));
            GraphicsDevice.Current.DrawFullscreenQuad();
        }
        _passes++;
    }

    /// <summary>Puts colours and depths into the target.</summary>
    public void Show()
    {
        var shader = Shader.Find("Kept");
        shader.Use();
        shader.Set(Shader.MainTexture, _picture);
        shader.SetTexture(s_depth, _picture!.DepthId);
        GraphicsDevice.Current.DrawFullscreenQuad();
    }

    public void Dispose()
    {
        _picture?.Release();
        _pass?.Release();
        (_picture, _pass) = (null, null);
    }
}
