namespace Movra.Game;

/// <summary>
/// A small random number generator that returns the same numbers for the same seed on every machine. Seed it before
/// use.
/// </summary>
public sealed class XRandom
{
    private uint m_seed1;
    private uint m_seed2;

    /// <summary>How many numbers have been drawn since the last seeding.</summary>
    public int debugCount { get; set; }

    /// <summary>The next random number, between 0 and 1.</summary>
    public float value
    {
        get
        {
            m_seed1 = 36969 * (m_seed1 & 0xFFFF) + (m_seed1 >> 16);
            m_seed2 = 18000 * (m_seed2 & 0xFFFF) + (m_seed2 >> 16);
            debugCount++;
            return (float)(((m_seed1 << 16) + m_seed2 + 1.0) * 2.328306435454494e-10);
        }
    }

    public static XRandom NewXRandom()
    {
        var random = new XRandom();
        random.InitSeed();
        return random;
    }

    public void SetSeed(uint seed)
    {
        m_seed1 = (seed >> 16) + 7759;
        m_seed2 = (seed & 0xFFFF) + 9283;
        debugCount = 0;
    }

    /// <summary>Seeds from the device's clock.</summary>
    /// <returns>The seed, so that the numbers can be reproduced.</returns>
    public uint InitSeed()
    {
        var seed = unchecked((uint)DeviceClock.Now.Ticks);
        SetSeed(seed);
        return seed;
    }

    public float Range(float a, float b) => (b - a) * value + a;

    /// <summary>
    /// Returns a random integer from a to b. Because of rounding, a and b themselves are half as likely as the numbers
    /// between them.
    /// </summary>
    public int GetRangedInt(int a, int b) => (int)MathF.Round(Range(a, b));
}
