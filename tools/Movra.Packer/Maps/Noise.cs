namespace Movra.Packer.Maps;

/// <summary>
/// Random numbers that depend only on the seed and the position. They are calculated with integers, so that every
/// machine generates the same map.
/// </summary>
internal readonly struct Noise(int seed)
{
    public const int Max = 1024;

    /// <summary>
    /// Returns a random number below <see cref="Max"/>, which is unrelated to the numbers of neighbouring positions.
    /// </summary>
    public int At(int x, int y)
    {
        var hash = unchecked((uint)(x * 374761393 + y * 668265263 + seed * 1274126177));
        hash = unchecked((hash ^ hash >> 13) * 1274126177);
        return (int)((hash ^ hash >> 16) % Max);
    }

    /// <summary>
    /// Returns a number below <see cref="Max"/> that changes smoothly from position to position. A larger span makes
    /// the changes slower.
    /// </summary>
    public int SmoothAt(int x, int y, int span)
    {
        int column = x / span, row = y / span;
        int columnWeight = Ease(x % span * Max / span), rowWeight = Ease(y % span * Max / span);
        var upper = At(column, row) * (Max - columnWeight) + At(column + 1, row) * columnWeight;
        var lower = At(column, row + 1) * (Max - columnWeight) + At(column + 1, row + 1) * columnWeight;
        return (upper / Max * (Max - rowWeight) + lower / Max * rowWeight) / Max;
    }

    private static int Ease(int value) => value * value / Max * (3 * Max - 2 * value) / Max;
}
