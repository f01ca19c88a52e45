using Movra.Engine.Assets;

namespace Movra.Engine.Audio;

/// <summary>A clip that is being heard. The game sets what it wants, the sound thread follows without clicks.</summary>
internal sealed class Voice(AudioClip clip)
{
    private double _at;
    private float _level;

    public volatile float Volume;
    public volatile float Pitch = 1;
    public volatile bool Loops;
    public volatile bool IsPaused;
    public volatile bool IsStopped;

    /// <summary>Adds what is heard to stereo frames; false when it has ended.</summary>
    public bool Mix(Span<float> into, int rate, float master)
    {
        if (clip.Pcm is not { } pcm)
            return clip.IsDecoding && !IsStopped;
        var wanted = IsPaused || IsStopped ? 0 : Volume * master;
        if (wanted == 0 && _level == 0 && (IsPaused || IsStopped))
            return !IsStopped;
        var step = (double)pcm.Rate / rate * Math.Clamp(Pitch, 0, 16);
        var (samples, channels, frames) = (pcm.Samples, pcm.Channels, pcm.Frames);
        var rise = (wanted - _level) / (into.Length / 2);
        var at = _at * pcm.Rate;
        for (var i = 0; i < into.Length; i += 2)
        {
            if (at >= frames)
            {
                if (!Loops)
                    return false;
                at %= frames;
            }
            var first = (int)at;
            var second = first + 1 < frames ? first + 1 : Loops ? 0 : first;
            var share = (float)(at - first);
            _level += rise;
            var gain = _level / 32768;
            var left = Between(samples[first * channels], samples[second * channels]);
            into[i] += left * gain;
            into[i + 1] += (channels == 1 ? left : Between(samples[first * 2 + 1], samples[second * 2 + 1])) * gain;
            at += step;

            float Between(float a, float b) => a + (b - a) * share;
        }
        _level = wanted;
        _at = at / pcm.Rate;
        return !IsStopped;
    }
}
