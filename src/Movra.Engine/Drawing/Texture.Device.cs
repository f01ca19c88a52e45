using Movra.Engine.Drawing;
using Raylib_cs;

namespace Movra.Engine.Assets;

public partial class Texture
{
    // Makes the device switch to smaller mipmap levels a little later than usual, because an image drawn at about half
    // its size looks sharper without them.
    private const int LevelBias = -60;

    private GpuHandle? _handle;
    private byte[]? _devicePixels;
    private MipmapMemory? _deviceMipmaps;
    private int _levelCount = 1;
    private (int Width, int Height) _deviceSize;
    private bool _needsUpload;
    private bool _isSmooth = true;
    private bool _repeats;

    /// <summary>
    /// Whether to interpolate between pixels. Turn this off for images whose pixels should remain visible as squares.
    /// </summary>
    public bool IsSmooth
    {
        get => _isSmooth;
        set => (_isSmooth, _needsUpload) = (value, true);
    }

    /// <summary>Whether the image repeats beyond its edges. Otherwise the pixels at the edge continue.</summary>
    public bool Repeats
    {
        get => _repeats;
        set => (_repeats, _needsUpload) = (value, true);
    }

    /// <summary>
    /// Id of the texture on the graphics device. The image is copied there when first used. Needs a window.
    /// </summary>
    public virtual uint DeviceId
    {
        get
        {
            if (_needsUpload || _handle is not { IsAlive: true })
                Upload();
            return _handle is { IsAlive: true } handle ? handle.Id : GraphicsDevice.Current.WhiteTexture;
        }
    }

    /// <summary>Increases whenever the image changes.</summary>
    internal int PixelVersion { get; private set; }

    /// <summary>
    /// Same as <see cref="SetDevicePixels"/>, for an image with all its mipmap levels, which keep it clear when it is
    /// drawn much smaller.
    /// </summary>
    internal void SetDeviceMipmaps(MipmapMemory levels)
    {
        (_deviceMipmaps, _levelCount) = (levels, Mipmaps.Count(Width, Height));
        _needsUpload = true;
        PixelVersion++;
    }

    /// <summary>
    /// Sets the image to draw, with four bytes per pixel: red, green, blue, alpha. The lowest row comes first, so that
    /// texture coordinates (0, 0) are the lower left corner. Can be called from any thread and without a window. The
    /// array must not change afterwards.
    /// </summary>
    protected internal void SetDevicePixels(byte[] rgba)
    {
        (_deviceMipmaps, _devicePixels, _levelCount) = (null, rgba, 1);
        _needsUpload = true;
        PixelVersion++;
    }

    private unsafe void Upload()
    {
        _needsUpload = false;
        var mipmaps = _deviceMipmaps;
        var pixels = mipmaps != null ? mipmaps.Bytes : _devicePixels;
        if (!pixels.IsEmpty && pixels.Length >= Width * Height * 4)
        {
            fixed (byte* data = pixels)
            {
                if (_levelCount == 1 && _handle is { IsAlive: true } existing && _deviceSize == (Width, Height))
                    Rlgl.UpdateTexture(existing.Id, 0, 0, Width, Height, PixelFormat.UncompressedR8G8B8A8, data);
                else
                {
                    _handle?.Dispose();
                    _handle = new GpuHandle(
                        GraphicsDevice.Current,
                        Rlgl.LoadTexture(data, Width, Height, PixelFormat.UncompressedR8G8B8A8, _levelCount),
                        Rlgl.UnloadTexture);
                    _deviceSize = (Width, Height);
                }
            }
        }
        // The device has its own copy now, so the memory can be freed.
        mipmaps?.Dispose();
        (_deviceMipmaps, _devicePixels) = (null, null);
        if (_handle is { IsAlive: true } handle)
            ApplyParameters(handle.Id);
    }

    private protected void ApplyParameters(uint id)
    {
        var filter = _isSmooth ? Rlgl.TEXTURE_FILTER_LINEAR : Rlgl.TEXTURE_FILTER_NEAREST;
        var wrap = _repeats ? Rlgl.TEXTURE_WRAP_REPEAT : Rlgl.TEXTURE_WRAP_CLAMP;
        Rlgl.TextureParameters(id, Rlgl.TEXTURE_MIN_FILTER,
            _isSmooth && _levelCount > 1 ? Rlgl.TEXTURE_FILTER_LINEAR_MIP_NEAREST : filter);
        Rlgl.TextureParameters(id, Rlgl.TEXTURE_MIPMAP_BIAS_RATIO, LevelBias);
        Rlgl.TextureParameters(id, Rlgl.TEXTURE_MAG_FILTER, filter);
        Rlgl.TextureParameters(id, Rlgl.TEXTURE_WRAP_S, wrap);
        Rlgl.TextureParameters(id, Rlgl.TEXTURE_WRAP_T, wrap);
        GraphicsDevice.Current.RestoreTexture();
    }

    internal override void DestroyCore()
    {
        _handle?.Dispose();
        _handle = null;
        _deviceMipmaps?.Dispose();
        (_deviceMipmaps, _devicePixels) = (null, null);
        base.DestroyCore();
    }
}
