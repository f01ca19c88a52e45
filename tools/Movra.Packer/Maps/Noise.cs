namespace Movra.Packer.Maps;

/// <summary>
/// Chance that depends on nothing but seed and place, in whole numbers, so that every machine makes the same map.
/// </summary>
internal readonly struct Noise(int seed)
{
    public const int Top = 1024;

    /// <summary>From 0 to <see cref="Top"/>, unrelated to its neighbours.</summary>
    public int At(int x, int y)
    {
        var hash = unchecked((uint)(x * 374761393 + y * 668265263 + seed * 1274126177));
        hash = unchecked((hash ^ hash >> 13) * 1274126177);
        return (int)((hash ^ hash >> 16) % Top);
    }

    /// <summary>From 0 to <see cref="Top"/>, in hills that lie a span apart.</summary>
    public int Hills(int x, int y, int span)
    {
        int column = x / span, row = y / span, across = Ease(x % span * Top / span), down = Ease(y % span * Top / span);
        var upper = At(column, row) * (Top - across) + At(column + 1, row) * across;
        var lower = At(column, row + 1) * (Top - across) + At(column + 1, row + 1) * across;
        return (upper / Top * (Top - down) + lower / Top * down) / Top;
    }

    private static int Ease(int part) => part * part / Top * (3 * Top - 2 * part) / Top;
}
