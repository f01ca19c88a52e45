/*
 * Draws the dot into a small bitmap in its constructor; ParticleSystem fetches the shared instance
 * through Current when it has no texture.
 */
using System.Numerics;
using Movra.Engine.Assets;

namespace Movra.Engine.Particles;

/// <summary>A white dot that fades towards its edge. Used for particles without a texture.</summary>
internal sealed class SoftDot
{
    private const int Size = 32;

    public SoftDot()
    {
        var pixels = new Bitmap(Size, Size);
        for (var y = 0; y < Size; y++)
            for (var x = 0; x < Size; x++)
            {
                // Measures from the pixel's centre, in units of 15 pixels. The outermost pixels,
                // at least 15.5 away, are clamped to 1 and become fully transparent.
                var distance =
                    Math.Min(1, new Vector2(x + 0.5f - Size / 2, y + 0.5f - Size / 2).Length() / (Size / 2 - 1));
                pixels[x, y] = Color.White.WithAlpha(MathF.Pow(1 - distance * distance, 1.5f));
            }
        Texture = new Texture(pixels);
    }

    public static SoftDot Current => GameHost.Current.GetService<SoftDot>();

    public Texture Texture { get; }
}
