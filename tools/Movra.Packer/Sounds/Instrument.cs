namespace Movra.Packer.Sounds;

/// <summary>Generates single notes and adds them to a mix of samples.</summary>
internal static class Instrument
{
    public const int SampleRate = 32000;

    public static bool Exists(string name) =>
        name is "pluck" or "bell" or "wood" or "pad" or "drum" or "breath" or "horn";

    /// <summary>Adds a note that begins at the given sample of the mix. A note may ring on after its length.</summary>
    public static void Play(string name, float[] mix, int start, double pitch, double length, double volume)
    {
        switch (name)
        {
            case "pluck":
                PlayPluckedString(mix, start, pitch, length, volume);
                break;
            case "bell":
                // Uses the overtones of a struck bar, which aren't whole multiples of its pitch.
                PlayPartials(mix, start, pitch, volume, 0.002, Math.Max(length, 0.5),
                    [(1, 1), (2.76, 0.35), (5.4, 0.12)]);
                break;
            case "wood":
                PlayPartials(mix, start, pitch, volume, 0.001, length * 0.35, [(1, 1), (2.4, 0.4), (3.9, 0.2)]);
                PlayNoise(mix, start, 5200, 0.006, volume * 0.5, 0.0005);
                break;
            case "pad":
                PlaySustained(mix, start, pitch, length, volume, 0.35 * length,
                    [(1, 1), (1.003, 0.8), (2, 0.22), (3, 0.08)]);
                break;
            case "horn":
                PlaySustained(mix, start, pitch, length, volume, 0.05,
                    [(1, 0.7), (2, 0.5), (3, 0.35), (4, 0.2), (5, 0.1)]);
                break;
            case "drum":
                PlayDrum(mix, start, pitch, length, volume);
                break;
            case "breath":
                PlayNoise(mix, start, pitch, length, volume, length * 0.4);
                break;
        }
    }

    // Plays a plucked string: a wave circulates in a delay line and gets softer and duller with each round.
    private static void PlayPluckedString(float[] mix, int start, double pitch, double length, double volume)
    {
        // A high note circulates more often, so it is softened less in each round. Softening blends each sample with
        // the next one, which shortens the period by a fraction of a sample. "period" makes up for this. The delay line
        // only holds whole samples, and an all-pass filter adds the rest of the period.
        var softening = Math.Clamp(150 / pitch, 0.05, 0.5);
        var decay = Math.Pow(0.001, 1 / (pitch * 3.5));
        var period = SampleRate / pitch + softening;
        var delayLine = new double[(int)(period - 0.3)];
        var fraction = period - delayLine.Length;
        var allPassFactor = (1 - fraction) / (1 + fraction);
        double lastInput = 0, lastOutput = 0;
        // Starts with the shape of a string that is plucked at a quarter of its length, plus a little noise, as from a
        // finger.
        var random = new Random(delayLine.Length);
        for (var i = 0; i < delayLine.Length; i++)
            delayLine[i] = Math.Min(i * 4.0,
                (delayLine.Length - i) * 4.0 / 3) / delayLine.Length + (random.NextDouble() - 0.5) * 0.25;
        // Centres the wave around zero, because an offset would shift the whole sound.
        var middle = delayLine.Average();
        for (var i = 0; i < delayLine.Length; i++)
            delayLine[i] -= middle;
        var sampleCount = (int)(SampleRate * Math.Max(length, 1.6));
        for (int i = 0, index = 0; i < sampleCount; i++, index = (index + 1) % delayLine.Length)
        {
            var next = (index + 1) % delayLine.Length;
            var value = delayLine[index];
            var softened = (value * (1 - softening) + delayLine[next] * softening) * decay;
            lastOutput = allPassFactor * (softened - lastOutput) + lastInput;
            lastInput = softened;
            delayLine[index] = lastOutput;
            Add(mix, start + i,
                value * volume * 1.2 * Math.Min(1, Math.Min(i / 40.0, (sampleCount - i) / (SampleRate * 0.05))));
        }
    }

    private static void PlayPartials(
        float[] mix, int start, double pitch, double volume, double attack, double decay,
        ReadOnlySpan<(double Pitch, double Part)> partials)
    {
        var samples = (int)(SampleRate * decay * 5);
        foreach (var (multiple, strength) in partials)
            for (var i = 0; i < samples; i++)
            {
                var t = i / (double)SampleRate;
                var level = Math.Min(1, t / attack) * Math.Exp(-t * Math.Sqrt(multiple) / decay);
                Add(mix, start + i, Math.Sin(Math.Tau * pitch * multiple * t) * level * strength * volume * 0.6);
            }
    }

    private static void PlaySustained(
        float[] mix, int start, double pitch, double length, double volume, double attack,
        ReadOnlySpan<(double Pitch, double Part)> partials)
    {
        var release = Math.Max(0.12, attack);
        var samples = (int)(SampleRate * (length + release));
        foreach (var (multiple, strength) in partials)
            for (var i = 0; i < samples; i++)
            {
                var t = i / (double)SampleRate;
                var level = Math.Clamp(Math.Min(t / attack, (length + release - t) / release), 0, 1);
                Add(mix, start + i,
                    Math.Sin(Math.Tau * pitch * multiple * t) * level * level * strength * volume * 0.35);
            }
    }

    private static void PlayDrum(float[] mix, int start, double pitch, double length, double volume)
    {
        var samples = (int)(SampleRate * length * 4);
        double phase = 0;
        for (var i = 0; i < samples; i++)
        {
            var t = i / (double)SampleRate;
            phase += pitch * (1 + 1.6 * Math.Exp(-t * 45)) / SampleRate;
            Add(mix, start + i, Math.Sin(Math.Tau * phase) * Math.Exp(-t / length) * Math.Min(1, t * 900) * volume);
        }
    }

    private static void PlayNoise(float[] mix, int start, double cutoff, double length, double volume, double attack)
    {
        var random = new Random((int)cutoff);
        var filterFactor = Math.Exp(-Math.Tau * cutoff / SampleRate);
        double low = 0, lower = 0;
        for (var i = 0; i < (int)(SampleRate * length * 3); i++)
        {
            var t = i / (double)SampleRate;
            low += (random.NextDouble() * 2 - 1 - low) * (1 - filterFactor);
            lower += (low - lower) * (1 - filterFactor) * 0.2;
            Add(mix, start + i,
                (low - lower) * Math.Min(1, t / attack) * Math.Exp(-Math.Max(0, t - attack) / (length * 0.4)) * volume);
        }
    }

    private static void Add(float[] mix, int index, double value)
    {
        if (index < mix.Length)
            mix[index] += (float)value;
    }
}
