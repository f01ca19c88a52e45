using System.Buffers.Binary;

namespace Movra.Packer.Sounds;

/// <summary>Renders the recipe of a sound as a WAV file.</summary>
public static class Synthesiser
{
    private const int SampleRate = Instrument.SampleRate;

    public static byte[] Render(SoundDefinition definition)
    {
        var tracks = definition.Tracks.Select(t => (Track: t, Notes: Score.Read(t))).ToList();
        var beat = 60 / definition.Tempo;
        var end = tracks.SelectMany(t => t.Notes).Max(n => n.Start + n.Length) * beat;
        var mix = new float[(int)(SampleRate * (end + 3))];
        foreach (var (track, trackNotes) in tracks)
        {
            if (!Instrument.Exists(track.Voice))
                throw new FormatException($"there is no voice \"{track.Voice}\"");
            foreach (var (pitch, start, length) in trackNotes)
                Instrument.Play(track.Voice, mix, (int)(start * beat * SampleRate), pitch, length * beat, track.Volume);
        }

        CutRumble(mix);
        AddReverb(mix, definition.Room);
        var samples = definition.Loop ? WrapEnd(mix, (int)(end * SampleRate)) : Trim(mix);
        return EncodeWav(samples, definition.Volume);
    }

    private static void CutRumble(float[] mix)
    {
        float rumble = 0;
        for (var i = 0; i < mix.Length; i++)
            mix[i] -= rumble += (mix[i] - rumble) * 0.006f;
    }

    // Adds the reverb of a small hall. It consists of four echoes of different lengths, which get duller with each
    // repetition.
    private static void AddReverb(float[] mix, double room)
    {
        var reverb = new float[mix.Length];
        foreach (var delay in (int[])[1423, 1777, 2131, 2539])
        {
            var delayLine = new float[delay];
            float echo = 0;
            for (int i = 0, index = 0; i < mix.Length; i++, index = index + 1 == delay ? 0 : index + 1)
            {
                echo += (delayLine[index] - echo) * 0.55f;
                reverb[i] += echo;
                delayLine[index] = mix[i] + echo * 0.78f;
            }
        }

        for (var i = 0; i < mix.Length; i++)
            mix[i] += reverb[i] * (float)room * 0.5f;
    }

    private static float[] WrapEnd(float[] mix, int length)
    {
        for (var i = length; i < mix.Length; i++)
            mix[(i - length) % length] += mix[i];
        return mix[..length];
    }

    private static float[] Trim(float[] mix)
    {
        var quiet = mix.Max(Math.Abs) * 0.006f;
        var end = Array.FindLastIndex(mix, s => Math.Abs(s) > quiet) + 1;
        var fade = Math.Min(end, SampleRate / 25);
        for (var i = 0; i < fade; i++)
            mix[end - 1 - i] *= i / (float)fade;
        return mix[..end];
    }

    private static byte[] EncodeWav(float[] samples, double volume)
    {
        var bytes = new byte[44 + samples.Length * 2];
        "RIFF"u8.CopyTo(bytes);
        "WAVEfmt "u8.CopyTo(bytes.AsSpan(8));
        "data"u8.CopyTo(bytes.AsSpan(36));
        BinaryPrimitives.WriteInt32LittleEndian(bytes.AsSpan(4), bytes.Length - 8);
        BinaryPrimitives.WriteInt32LittleEndian(bytes.AsSpan(16), 16);
        BinaryPrimitives.WriteInt32LittleEndian(bytes.AsSpan(20), 0x10001); // uncompressed, one channel
        BinaryPrimitives.WriteInt32LittleEndian(bytes.AsSpan(24), SampleRate);
        BinaryPrimitives.WriteInt32LittleEndian(bytes.AsSpan(28), SampleRate * 2);
        BinaryPrimitives.WriteInt32LittleEndian(bytes.AsSpan(32), 0x100002); // two bytes (16 bits) a sample
        BinaryPrimitives.WriteInt32LittleEndian(bytes.AsSpan(40), samples.Length * 2);
        // Scales the sound so that it is as loud as its recipe says, however many notes sound together.
        var loudest = Math.Max(0.001f, samples.Max(Math.Abs));
        for (var i = 0; i < samples.Length; i++)
            BinaryPrimitives.WriteInt16LittleEndian(bytes.AsSpan(44 + i * 2),
                (short)(samples[i] / loudest * volume * short.MaxValue));
        return bytes;
    }
}
