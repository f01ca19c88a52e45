namespace Movra.Engine.Audio;

/// <summary>
/// A decoded sound. The samples are stored frame by frame, and each frame has one sample per channel.
/// </summary>
internal sealed record Pcm(short[] Samples, int Channels, int Rate)
{
    public int FrameCount => Samples.Length / Channels;

    public float Seconds => (float)FrameCount / Rate;
}
