using System.Runtime.InteropServices;
using Raylib_cs;

namespace Movra.Engine.Audio;

/// <summary>
/// Decodes wav, ogg and mp3 files and recognises the format by the first bytes. Needs no sound device.
/// </summary>
internal static unsafe class AudioDecoder
{
    private const long MaxSamples = 200_000_000;

    public static Pcm Decode(byte[] file)
    {
        var extension = ExtensionOf(file) ?? throw new InvalidDataException("the file is neither wav, ogg nor mp3");
        var wave = Raylib.LoadWaveFromMemory(extension, file);
        try
        {
            var sampleCount = (long)wave.SampleCount * wave.Channels;
            if (!Raylib.IsWaveValid(wave) || sampleCount is 0 or > MaxSamples)
                throw new InvalidDataException("the file can't be decoded");
            if (wave.SampleSize != 16 || wave.Channels > 2)
                Raylib.WaveFormat(ref wave, (int)wave.SampleRate, 16, (int)Math.Min(2, wave.Channels));
            var samples = new short[wave.SampleCount * wave.Channels];
            Marshal.Copy((nint)wave.Data, samples, 0, samples.Length);
            return new Pcm(samples, (int)wave.Channels, (int)wave.SampleRate);
        }
        finally
        {
            Raylib.UnloadWave(wave);
        }
    }

    private static string? ExtensionOf(ReadOnlySpan<byte> file) =>
        file.StartsWith("RIFF"u8) ? ".wav"
        : file.StartsWith("OggS"u8) ? ".ogg"
        : file.StartsWith("ID3"u8) || (file.Length > 2 && file[0] == 0xff && (file[1] & 0xe0) == 0xe0) ? ".mp3"
        : null;
}
