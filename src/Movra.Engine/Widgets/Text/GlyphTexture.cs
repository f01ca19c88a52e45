/*
 * Holds the atlas's pixels in an array, two bytes per pixel, and mirrors them to a texture on the
 * graphics device. Write and Clear change the array and widen a range of changed rows, without
 * touching the device. Reading DeviceId does the upload: it creates the texture if there is no
 * live one, otherwise sends the changed rows, and then empties the range.
 */
using System.Runtime.InteropServices;
using Movra.Engine.Assets;
using Movra.Engine.Drawing;
using Raylib_cs;

namespace Movra.Engine.Widgets;

/// <summary>
/// A texture of white pixels that differ only in their alpha. Only rows that have changed are sent to the graphics
/// device.
/// </summary>
internal sealed unsafe class GlyphTexture : Texture
{
    private const PixelFormat Format = PixelFormat.UncompressedGrayAlpha;

    private GpuHandle? _handle;
    private byte[] _pixels;
    /// <summary>
    /// An empty range runs from int.MaxValue to 0, so Write can widen it with Min and Max without a
    /// special case for the first change.
    /// </summary>
    private int _firstChangedRow = int.MaxValue;
    private int _changedRowsEnd;

    public GlyphTexture(int size)
    {
        Name = "Font Texture";
        (Width, Height) = (size, size);
        _pixels = CreatePixels(size);
    }

    public override uint DeviceId
    {
        get
        {
            // A new texture takes the whole array, so the range of changed rows doesn't matter in
            // this case.
            if (_handle is not { IsAlive: true })
                Load();
            else if (_firstChangedRow < _changedRowsEnd)
                fixed (byte* rows = &_pixels[_firstChangedRow * Width * 2])
                {
                    Rlgl.UpdateTexture(_handle.Id, 0, _firstChangedRow, Width, _changedRowsEnd - _firstChangedRow,
                        Format, rows);
                    GraphicsDevice.Current.RestoreTexture();
                }
            _firstChangedRow = int.MaxValue;
            _changedRowsEnd = 0;
            return _handle!.Id;
        }
    }

    public void Clear(int size)
    {
        if (size != Width)
        {
            (Width, Height) = (size, size);
            _pixels = CreatePixels(size);
            // Without a handle, the next read of DeviceId creates a texture of the new size, so no
            // rows need marking here.
            _handle?.Dispose();
            _handle = null;
            return;
        }
        // Alpha is the second byte of each pixel; the white byte before it stays 255.
        for (var i = 1; i < _pixels.Length; i += 2)
            _pixels[i] = 0;
        _firstChangedRow = 0;
        _changedRowsEnd = Height;
    }

    /// <summary>
    /// Writes a glyph's coverage into a rectangle, given by its lower left corner and size. The coverage begins with
    /// the top row.
    /// </summary>
    public void Write(int x, int y, int width, int height, ReadOnlySpan<byte> coverage)
    {
        for (var row = 0; row < height; row++)
        {
            // Flips the rows, as the array's rows count upwards from y: with y = 10 and height =
            // 3, the first row of coverage goes to row 12. The final 1 skips the white byte.
            var target = ((y + height - 1 - row) * Width + x) * 2 + 1;
            for (var column = 0; column < width; column++, target += 2)
                _pixels[target] = coverage[row * width + column];
        }
        _firstChangedRow = Math.Min(_firstChangedRow, y);
        _changedRowsEnd = Math.Max(_changedRowsEnd, y + height);
    }

    private static byte[] CreatePixels(int size)
    {
        var pixels = new byte[size * size * 2];
        MemoryMarshal.Cast<byte, (byte White, byte Alpha)>(pixels.AsSpan()).Fill((255, 0));
        return pixels;
    }

    private void Load()
    {
        fixed (byte* data = _pixels)
            _handle = new GpuHandle(GraphicsDevice.Current, Rlgl.LoadTexture(data, Width, Height, Format, 1),
                Rlgl.UnloadTexture);
        ApplyParameters(_handle.Id);
    }

    internal override void DestroyCore()
    {
        _handle?.Dispose();
        _handle = null;
        base.DestroyCore();
    }
}
