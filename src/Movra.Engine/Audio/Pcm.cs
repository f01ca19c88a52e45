namespace Movra.Engine.Audio;

/// <summary>Decoded sound: the samples of all channels, frame by frame.</summary>
internal sealed record Pcm(short[] Samples, int Channels, int Rate)
{
    public int Frames => Samples.Length / Channels;

    public float Seconds => (float)Frames / Rate;
}
