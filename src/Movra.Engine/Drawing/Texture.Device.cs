using Movra.Engine.Drawing;
using Raylib_cs;

namespace Movra.Engine.Assets;

public partial class Texture
{
    // Half-size levels are drawn a little later than they could be: the full picture is sharper at half its size.
    private const int LevelBias = -60;

    private GpuHandle? _handle;
    private byte[]? _devicePixels;
    private MipmapMemory? _devicePicture;
    private int _levels = 1;
    private (int Width, int Height) _deviceSize;
    private bool _stale;
    private bool _isSmooth = true;
    private bool _repeats;

    /// <summary>Blends between pixels; off for pictures whose pixels shall stay squares.</summary>
    public bool IsSmooth
    {
        get => _isSmooth;
        set => (_isSmooth, _stale) = (value, true);
    }

    /// <summary>Repeats beyond its edges in place of drawing the edge on.</summary>
    public bool Repeats
    {
        get => _repeats;
        set => (_repeats, _stale) = (value, true);
    }

    /// <summary>The texture's number on the device, where it is brought at its first use. Needs a window.</summary>
    public virtual uint DeviceId
    {
        get
        {
            if (_stale || _handle is not { IsAlive: true })
                Upload();
            return _handle is { IsAlive: true } handle ? handle.Id : GraphicsDevice.Current.White;
        }
    }

    /// <summary>Rises whenever it shows something else.</summary>
    internal int PixelVersion { get; private set; }

    /// <summary>
    /// As <see cref="SetDevicePixels"/>, for a picture with all its levels: it is drawn well much smaller than it is,
    /// too.
    /// </summary>
    internal void SetDeviceMipmaps(MipmapMemory levels)
    {
        (_devicePicture, _levels) = (levels, Mipmaps.Count(Width, Height));
        _stale = true;
        PixelVersion++;
    }

    /// <summary>
    /// Hands over what shall be drawn: four bytes a pixel (red, green, blue, alpha), the lowest row first, so that uv
    /// (0, 0) is the lower left corner. Works from any thread and without a window; the array must not change
    /// afterwards.
    /// </summary>
    protected internal void SetDevicePixels(byte[] rgba)
    {
        (_devicePicture, _devicePixels, _levels) = (null, rgba, 1);
        _stale = true;
        PixelVersion++;
    }

    private unsafe void Upload()
    {
        _stale = false;
        var picture = _devicePicture;
        var pixels = picture != null ? picture.Bytes : _devicePixels;
        if (!pixels.IsEmpty && pixels.Length >= Width * Height * 4)
        {
            fixed (byte* data = pixels)
            {
                if (_levels == 1 && _handle is { IsAlive: true } known && _deviceSize == (Width, Height))
                    Rlgl.UpdateTexture(known.Id, 0, 0, Width, Height, PixelFormat.UncompressedR8G8B8A8, data);
                else
                {
                    _handle?.Dispose();
                    _handle = new GpuHandle(
                        GraphicsDevice.Current,
                        Rlgl.LoadTexture(data, Width, Height, PixelFormat.UncompressedR8G8B8A8, _levels),
                        Rlgl.UnloadTexture);
                    _deviceSize = (Width, Height);
                }
            }
        }
        // The device has them now: an atlas needn't lie in memory twice.
        picture?.Dispose();
        (_devicePicture, _devicePixels) = (null, null);
        if (_handle is { IsAlive: true } handle)
            ApplyParameters(handle.Id);
    }

    private protected void ApplyParameters(uint id)
    {
        var filter = _isSmooth ? Rlgl.TEXTURE_FILTER_LINEAR : Rlgl.TEXTURE_FILTER_NEAREST;
        var wrap = _repeats ? Rlgl.TEXTURE_WRAP_REPEAT : Rlgl.TEXTURE_WRAP_CLAMP;
        Rlgl.TextureParameters(id, Rlgl.TEXTURE_MIN_FILTER,
            _isSmooth && _levels > 1 ? Rlgl.TEXTURE_FILTER_LINEAR_MIP_NEAREST : filter);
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
        _devicePicture?.Dispose();
        (_devicePicture, _devicePixels) = (null, null);
        base.DestroyCore();
    }
}
