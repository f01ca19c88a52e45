namespace Movra.Engine.Audio;

/// <summary>A decoded sound. Its frames follow each other, and each has one sample per channel.</summary>
internal sealed record Pcm(short[] Samples, int Channels, int Rate)
{
    public int Frames => Samples.Length / Channels;

    public float Seconds => (float)Frames / Rate;
}
