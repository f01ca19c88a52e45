using Movra.Engine.Assets;
using Raylib_cs;

namespace Movra.Engine.Drawing;

/// <summary>
/// A picture that cameras draw into. Its colours hold their alpha already (<see cref="BlendKind.Premultiplied"/>). It is made
/// at its first use and can be released and made anew.
/// </summary>
public sealed class RenderTexture : Texture
{
    private GpuHandle? _target;
    private GpuHandle? _color;
    private GpuHandle? _depth;

    public RenderTexture(int width, int height, bool hasDepth = true)
    {
        (Width, Height) = (Math.Max(1, width), Math.Max(1, height));
        HasDepth = hasDepth;
    }

    public bool HasDepth { get; }

    /// <summary>True while its memory on the device exists; without a window, never.</summary>
    public bool IsCreated => _target is { IsAlive: true };

    public override uint DeviceId
    {
        get
        {
            Create();
            return _color!.Id;
        }
    }

    internal uint TargetId
    {
        get
        {
            Create();
            return _target!.Id;
        }
    }

    public unsafe void Create()
    {
        if (IsCreated || !GameHost.Current.HasWindow)
            return;
        var device = GraphicsDevice.Current;
        var target = Rlgl.LoadFramebuffer();
        var color = Rlgl.LoadTexture(null, Width, Height, PixelFormat.UncompressedR8G8B8A8, 1);
        ApplyParameters(color);
        Rlgl.EnableFramebuffer(target);
        Rlgl.FramebufferAttach(target, color, FramebufferAttachType.ColorChannel0, FramebufferAttachTextureType.Texture2D, 0);
        if (HasDepth)
        {
            var depth = Rlgl.LoadTextureDepth(Width, Height, true);
            Rlgl.FramebufferAttach(target, depth, FramebufferAttachType.Depth, FramebufferAttachTextureType.Renderbuffer, 0);
            _depth = new GpuHandle(device, depth, static _ => { });
        }
        Rlgl.DisableFramebuffer();
        // Unloading a framebuffer takes its depth buffer along.
        _target = new GpuHandle(device, target, Rlgl.UnloadFramebuffer);
        _color = new GpuHandle(device, color, Rlgl.UnloadTexture);
    }

    /// <summary>What was drawn: four bytes a pixel, the lowest row first; all zero without a window. Waits for the device.</summary>
    public unsafe byte[] ReadPixels()
    {
        var pixels = new byte[Width * Height * 4];
        if (!IsCreated)
            return pixels;
        var read = Rlgl.ReadTexturePixels(DeviceId, Width, Height, PixelFormat.UncompressedR8G8B8A8);
        if (read == null)
            return pixels;
        new ReadOnlySpan<byte>(read, pixels.Length).CopyTo(pixels);
        Raylib.MemFree(read);
        GraphicsDevice.Current.ForgetTextures();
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
