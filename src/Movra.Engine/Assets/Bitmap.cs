using System.Buffers.Binary;

namespace Movra.Engine.Assets;

/// <summary>
/// An image in memory with four bytes per pixel: red, green, blue, alpha. The lowest row comes first, because y grows
/// upwards.
/// </summary>
public sealed partial class Bitmap
{
    public Bitmap(int width, int height)
        : this(width, height, new byte[checked(width * height * 4)])
    {
    }

    public Bitmap(int width, int height, byte[] rgba)
    {
        if (width <= 0 || height <= 0 || rgba.Length != (long)width * height * 4)
            throw new ArgumentException($"{rgba.Length} bytes don't match an image of {width} x {height} pixels");
        (Width, Height, Rgba) = (width, height, rgba);
    }

    public int Width { get; }

    public int Height { get; }

    public byte[] Rgba { get; }

    public Color this[int x, int y]
    {
        get
        {
            var p = Rgba.AsSpan(IndexOf(x, y), 4);
            return Color.FromBytes(p[0], p[1], p[2], p[3]);
        }
        set
        {
            var p = Rgba.AsSpan(IndexOf(x, y), 4);
            (p[0], p[1], p[2], p[3]) = (Byte(value.R), Byte(value.G), Byte(value.B), Byte(value.A));

            static byte Byte(float channel) => (byte)MathF.Round(Math.Clamp(channel, 0, 1) * 255);
        }
    }

    /// <summary>Creates the image that is shown in place of a broken one.</summary>
    public static Bitmap CreatePlaceholder()
    {
        var pixels = new Bitmap(32, 32);
        for (var y = 0; y < 32; y++)
            for (var x = 0; x < 32; x++)
            {
                var color = (x / 8 + y / 8) % 2 == 0 ? 0xff00ffff : 0x202020ff;
                BinaryPrimitives.WriteUInt32BigEndian(pixels.Rgba.AsSpan(pixels.IndexOf(x, y)), color);
            }
        return pixels;
    }

    /// <summary>
    /// Returns the colour at a point between (0, 0), the lower left corner, and (1, 1), the upper right corner,
    /// interpolated from the nearest pixels.
    /// </summary>
    public Color Sample(float u, float v)
    {
        var (x, y) = (u * Width - 0.5f, v * Height - 0.5f);
        var (left, bottom) = ((int)MathF.Floor(x), (int)MathF.Floor(y));
        return Color.Lerp(Row(bottom), Row(bottom + 1), y - bottom);

        Color Row(int row)
        {
            row = Math.Clamp(row, 0, Height - 1);
            return Color.Lerp(this[Math.Clamp(left, 0, Width - 1), row],
                this[Math.Clamp(left + 1, 0, Width - 1), row], x - left);
        }
    }

    /// <summary>
    /// Copies the rectangle whose lower left corner is (x, y). Parts outside the image are transparent.
    /// </summary>
    public Bitmap Crop(int x, int y, int width, int height)
    {
        var cropped = new Bitmap(width, height);
        var (from, to) = (Math.Max(0, x), Math.Min(Width, x + width));
        for (var row = Math.Max(0, y); row < Math.Min(Height, y + height) && from < to; row++)
            Rgba.AsSpan(IndexOf(from, row), (to - from) * 4)
                .CopyTo(cropped.Rgba.AsSpan(cropped.IndexOf(from - x, row - y)));
        return cropped;
    }

    private int IndexOf(int x, int y) => (uint)x < (uint)Width && (uint)y < (uint)Height
        ? (y * Width + x) * 4
        : throw new ArgumentOutOfRangeException(nameof(x), $"({x}, {y}) is outside an image of {Width} x {Height}");
}
