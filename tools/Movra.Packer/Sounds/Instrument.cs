namespace Movra.Packer.Sounds;

/// <summary>Plays single notes by adding them to a mix.</summary>
internal static class Instrument
{
    public const int SampleRate = 32000;

    public static bool Exists(string name) =>
        name is "pluck" or "bell" or "wood" or "pad" or "drum" or "breath" or "horn";

    /// <summary>
    /// Adds a note that begins at the given sample. Instruments that ring longer than the note fade out by themselves.
    /// </summary>
    public static void Play(string name, float[] mix, int start, double pitch, double length, double volume)
    {
        switch (name)
        {
            case "pluck":
                Pluck(mix, start, pitch, length, volume);
                break;
            case "bell":
                // The overtones of a struck bar aren't whole multiples of its pitch.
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

    // Plays a plucked string: a wave circulates in a delay line and gets softer and duller with each round.
    private static void Pluck(float[] mix, int start, double pitch, double length, double volume)
    {
        // The wave of a high string circulates more often, so it must lose less in each round. Softening shortens a
        // round by a fraction of a sample, so the period is that much longer. An all-pass filter adds the part of the
        // period that isn't a whole number of samples.
        var soften = Math.Clamp(150 / pitch, 0.05, 0.5);
        var decay = Math.Pow(0.001, 1 / (pitch * 3.5));
        var period = SampleRate / pitch + soften;
        var delayLine = new double[(int)(period - 0.3)];
        var rest = period - delayLine.Length;
        var tune = (1 - rest) / (1 + rest);
        double before = 0, after = 0;
        // The string is plucked at a quarter of its length, with a little noise from the finger.
        var random = new Random(delayLine.Length);
        for (var i = 0; i < delayLine.Length; i++)
            delayLine[i] = Math.Min(i * 4.0,
                (delayLine.Length - i) * 4.0 / 3) / delayLine.Length + (random.NextDouble() - 0.5) * 0.25;
        // Centres the wave around zero, because an offset would shift the whole sound.
        var middle = delayLine.Average();
        for (var i = 0; i < delayLine.Length; i++)
            delayLine[i] -= middle;
        var sampleCount = (int)(SampleRate * Math.Max(length, 1.6));
        for (int i = 0, at = 0; i < sampleCount; i++, at = (at + 1) % delayLine.Length)
        {
            var next = (at + 1) % delayLine.Length;
            var value = delayLine[at];
            var dull = (value * (1 - soften) + delayLine[next] * soften) * decay;
            after = tune * (dull - after) + before;
            before = dull;
            delayLine[at] = after;
            Add(mix, start + i,
                value * volume * 1.2 * Math.Min(1, Math.Min(i / 40.0, (sampleCount - i) / (SampleRate * 0.05))));
        }
    }

    private static void Partials(
        float[] mix, int start, double pitch, double volume, double attack, double decay,
        ReadOnlySpan<(double Pitch, double Part)> partials)
    {
        var samples = (int)(SampleRate * decay * 5);
        foreach (var (multiple, part) in partials)
            for (var i = 0; i < samples; i++)
            {
                var t = i / (double)SampleRate;
                var level = Math.Min(1, t / attack) * Math.Exp(-t * Math.Sqrt(multiple) / decay);
                Add(mix, start + i, Math.Sin(Math.Tau * pitch * multiple * t) * level * part * volume * 0.6);
            }
    }

    private static void Sustain(
        float[] mix, int start, double pitch, double length, double volume, double attack,
        ReadOnlySpan<(double Pitch, double Part)> partials)
    {
        var release = Math.Max(0.12, attack);
        var samples = (int)(SampleRate * (length + release));
        foreach (var (multiple, part) in partials)
            for (var i = 0; i < samples; i++)
            {
                var t = i / (double)SampleRate;
                var level = Math.Clamp(Math.Min(t / attack, (length + release - t) / release), 0, 1);
                Add(mix, start + i, Math.Sin(Math.Tau * pitch * multiple * t) * level * level * part * volume * 0.35);
            }
    }

    private static void Drum(float[] mix, int start, double pitch, double length, double volume)
    {
        var samples = (int)(SampleRate * length * 4);
        double turn = 0;
        for (var i = 0; i < samples; i++)
        {
            var t = i / (double)SampleRate;
            turn += pitch * (1 + 1.6 * Math.Exp(-t * 45)) / SampleRate;
            Add(mix, start + i, Math.Sin(Math.Tau * turn) * Math.Exp(-t / length) * Math.Min(1, t * 900) * volume);
        }
    }

    private static void Noise(float[] mix, int start, double colour, double length, double volume, double attack)
    {
        var random = new Random((int)colour);
        var keep = Math.Exp(-Math.Tau * colour / SampleRate);
        double low = 0, lower = 0;
        for (var i = 0; i < (int)(SampleRate * length * 3); i++)
        {
            var t = i / (double)SampleRate;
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
