namespace Movra.Packer.Sounds;

/// <summary>Plays single notes by adding them to a mix.</summary>
internal static class Instrument
{
    public const int Rate = 32000;

    public static bool Exists(string name) =>
        name is "pluck" or "bell" or "wood" or "pad" or "drum" or "breath" or "horn";

    /// <summary>Adds a note from a sample on. What rings longer than its length fades out by itself.</summary>
    public static void Play(string name, float[] mix, int start, double pitch, double length, double volume)
    {
        switch (name)
        {
            case "pluck":
                Pluck(mix, start, pitch, length, volume);
                break;
            case "bell":
                // The overtones of a struck bar aren't whole multiples.
                Partials(mix, start, pitch, volume, 0.002, Math.Max(length, 0.5), [(1, 1), (2.76, 0.35), (5.4, 0.12)]);
                break;
            case "wood":
                Partials(mix, start, pitch, volume, 0.001, length * 0.35, [(1, 1), (2.4, 0.4), (3.9, 0.2)]);
                Noise(mix, start, 5200, 0.006, volume * 0.5, 0.0005);
                break;
            case "pad":
                Sustain(mix, start, pitch, length, volume, 0.35 * length, [(1, 1), (1.003, 0.8), (2, 0.22), (3, 0.08)]);
                break;
            case "horn":
                Sustain(mix, start, pitch, length, volume, 0.05, [(1, 0.7), (2, 0.5), (3, 0.35), (4, 0.2), (5, 0.1)]);
                break;
            case "drum":
                Drum(mix, start, pitch, length, volume);
                break;
            case "breath":
                Noise(mix, start, pitch, length, volume, length * 0.4);
                break;
        }
    }

    // A string: a shape that goes round in a delay line and loses its edge with each round.
    private static void Pluck(float[] mix, int start, double pitch, double length, double volume)
    {
        // High strings go round more often, so each round takes less of them. Softening shortens a round by its share
        // of a sample; what a whole number of samples lacks is made up by a filter that only delays.
        var soften = Math.Clamp(150 / pitch, 0.05, 0.5);
        var keep = Math.Pow(0.001, 1 / (pitch * 3.5));
        var period = Rate / pitch + soften;
        var line = new double[(int)(period - 0.3)];
        var rest = period - line.Length;
        var tune = (1 - rest) / (1 + rest);
        double before = 0, after = 0;
        // Pulled up at a quarter of its length, with a little of the finger's noise.
        var random = new Random(line.Length);
        for (var i = 0; i < line.Length; i++)
            line[i] = Math.Min(i * 4.0, (line.Length - i) * 4.0 / 3) / line.Length + (random.NextDouble() - 0.5) * 0.25;
        // A string that doesn't rest in its middle would push everything to one side.
        var middle = line.Average();
        for (var i = 0; i < line.Length; i++)
            line[i] -= middle;
        var ring = (int)(Rate * Math.Max(length, 1.6));
        for (int i = 0, at = 0; i < ring; i++, at = (at + 1) % line.Length)
        {
            var next = (at + 1) % line.Length;
            var value = line[at];
            var dull = (value * (1 - soften) + line[next] * soften) * keep;
            after = tune * (dull - after) + before;
            before = dull;
            line[at] = after;
            Add(mix, start + i, value * volume * 1.2 * Math.Min(1, Math.Min(i / 40.0, (ring - i) / (Rate * 0.05))));
        }
    }

    private static void Partials(
        float[] mix, int start, double pitch, double volume, double attack, double decay,
        ReadOnlySpan<(double Pitch, double Part)> partials)
    {
        var samples = (int)(Rate * decay * 5);
        foreach (var (multiple, part) in partials)
            for (var i = 0; i < samples; i++)
            {
                var t = i / (double)Rate;
                var level = Math.Min(1, t / attack) * Math.Exp(-t * Math.Sqrt(multiple) / decay);
                Add(mix, start + i, Math.Sin(Math.Tau * pitch * multiple * t) * level * part * volume * 0.6);
            }
    }

    private static void Sustain(
        float[] mix, int start, double pitch, double length, double volume, double attack,
        ReadOnlySpan<(double Pitch, double Part)> partials)
    {
        var release = Math.Max(0.12, attack);
        var samples = (int)(Rate * (length + release));
        foreach (var (multiple, part) in partials)
            for (var i = 0; i < samples; i++)
            {
                var t = i / (double)Rate;
                var level = Math.Clamp(Math.Min(t / attack, (length + release - t) / release), 0, 1);
                Add(mix, start + i, Math.Sin(Math.Tau * pitch * multiple * t) * level * level * part * volume * 0.35);
            }
    }

    private static void Drum(float[] mix, int start, double pitch, double length, double volume)
    {
        var samples = (int)(Rate * length * 4);
        double turn = 0;
        for (var i = 0; i < samples; i++)
        {
            var t = i / (double)Rate;
            turn += pitch * (1 + 1.6 * Math.Exp(-t * 45)) / Rate;
            Add(mix, start + i, Math.Sin(Math.Tau * turn) * Math.Exp(-t / length) * Math.Min(1, t * 900) * volume);
        }
    }

    private static void Noise(float[] mix, int start, double colour, double length, double volume, double attack)
    {
        var random = new Random((int)colour);
        var keep = Math.Exp(-Math.Tau * colour / Rate);
        double low = 0, lower = 0;
        for (var i = 0; i < (int)(Rate * length * 3); i++)
        {
            var t = i / (double)Rate;
            low += (random.NextDouble() * 2 - 1 - low) * (1 - keep);
            lower += (low - lower) * (1 - keep) * 0.2;
            Add(mix, start + i,
                (low - lower) * Math.Min(1, t / attack) * Math.Exp(-Math.Max(0, t - attack) / (length * 0.4)) * volume);
        }
    }

    private static void Add(float[] mix, int at, double value)
    {
        if (at < mix.Length)
            mix[at] += (float)value;
    }
}
