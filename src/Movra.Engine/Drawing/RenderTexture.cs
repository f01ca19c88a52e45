using Movra.Engine.Assets;
using Raylib_cs;

namespace Movra.Engine.Drawing;

/// <summary>
/// A texture that cameras draw to. Its colours are multiplied by their alpha (<see cref="BlendKind.Premultiplied"/>).
/// It is created on the graphics device when first used, and again when used after <see cref="Release"/>.
/// </summary>
public sealed class RenderTexture : Texture
{
    private GpuHandle? _target;
    private GpuHandle? _color;
    private GpuHandle? _depth;

    private readonly PixelFormat _format;
    private bool _hasReadableDepth;

    public RenderTexture(int width, int height, bool hasDepth = true)
        : this(width, height, hasDepth, PixelFormat.UncompressedR8G8B8A8)
    {
    }

    internal RenderTexture(int width, int height, bool hasDepth, PixelFormat format)
    {
        (Width, Height) = (Math.Max(1, width), Math.Max(1, height));
        HasDepth = hasDepth;
        _format = format;
    }

    public bool HasDepth { get; }

    /// <summary>Id of the texture with the depth values; 0 if they can't be read.</summary>
    internal uint DepthId => _hasReadableDepth && _depth is { } depth ? depth.Id : 0;

    /// <summary>Whether the texture exists on the graphics device. Always false without a window.</summary>
    public bool IsCreated => _target is { IsAlive: true };

    public override uint DeviceId
    {
        get
        {
            Create();
            return _color!.Id;
        }
    }

    /// <summary>Draws to this texture from now on.</summary>
    internal void Begin()
    {
        Create();
        Rlgl.EnableFramebuffer(_target!.Id);
        Rlgl.Viewport(0, 0, Width, Height);
    }

    internal static RenderTexture CreateWithReadableDepth(int width, int height) =>
        new(width, height) { _hasReadableDepth = true };

    public unsafe void Create()
    {
        if (IsCreated || !GameHost.Current.HasWindow)
            return;
        var device = GraphicsDevice.Current;
        var target = Rlgl.LoadFramebuffer();
        var color = Rlgl.LoadTexture(null, Width, Height, _format, 1);
        ApplyParameters(color);
        Rlgl.EnableFramebuffer(target);
        Rlgl.FramebufferAttach(target, color, FramebufferAttachType.ColorChannel0,
            FramebufferAttachTextureType.Texture2D, 0);
        if (HasDepth)
        {
            var depth = Rlgl.LoadTextureDepth(Width, Height, !_hasReadableDepth);
            Rlgl.FramebufferAttach(target, depth, FramebufferAttachType.Depth,
                _hasReadableDepth
                    ? FramebufferAttachTextureType.Texture2D
                    : FramebufferAttachTextureType.Renderbuffer, 0);
            _depth = new GpuHandle(device, depth, static _ => { });
        }
        Rlgl.DisableFramebuffer();
        // Unloading the framebuffer also unloads its depth buffer, so _depth has nothing to release.
        _target = new GpuHandle(device, target, Rlgl.UnloadFramebuffer);
        _color = new GpuHandle(device, color, Rlgl.UnloadTexture);
    }

    /// <summary>
    /// Returns the current image, which is empty without a window. Waits until the graphics device has drawn it.
    /// </summary>
    public unsafe Bitmap ReadPixels()
    {
        var pixels = new Bitmap(Width, Height);
        if (!IsCreated)
            return pixels;
        var data = Rlgl.ReadTexturePixels(DeviceId, Width, Height, PixelFormat.UncompressedR8G8B8A8);
        GraphicsDevice.Current.RestoreTexture();
        if (data == null)
            return pixels;
        new ReadOnlySpan<byte>(data, pixels.Rgba.Length).CopyTo(pixels.Rgba);
        Raylib.MemFree(data);
        return pixels;
    }

    public void Release()
    {
        _target?.Dispose();
        _color?.Dispose();
        _depth?.Dispose();
        (_target, _color, _depth) = (null, null, null);
    }

    internal override void DestroyCore()
    {
        Release();
        base.DestroyCore();
    }
}
