using Movra.Engine.Assets;

namespace Movra.Engine.Audio;

/// <summary>
/// A clip that is being played. The game sets the volume and the other fields, and the sound thread applies them. The
/// volume changes gradually to avoid clicks.
/// </summary>
internal sealed class Voice(AudioClip clip)
{
    private double _position;
    private float _currentVolume;

    public volatile float Volume;
    public volatile float Pitch = 1;
    public volatile bool IsLooping;
    public volatile bool IsPaused;
    public volatile bool IsStopped;

    /// <summary>
    /// Adds the sound to a buffer of stereo frames. Returns false when the clip has ended or was stopped.
    /// </summary>
    public bool Mix(Span<float> buffer, int sampleRate, float masterVolume)
    {
        if (clip.Pcm is not { } pcm)
            return clip.IsDecoding && !IsStopped;
        var targetVolume = IsPaused || IsStopped ? 0 : Volume * masterVolume;
        if (targetVolume == 0 && _currentVolume == 0 && (IsPaused || IsStopped))
            return !IsStopped;
        var frameStep = (double)pcm.Rate / sampleRate * Math.Clamp(Pitch, 0, 16);
        var (samples, channels, frameCount) = (pcm.Samples, pcm.Channels, pcm.FrameCount);
        var volumeStep = (targetVolume - _currentVolume) / (buffer.Length / 2);
        var framePosition = _position * pcm.Rate;
        for (var i = 0; i < buffer.Length; i += 2)
        {
            if (framePosition >= frameCount)
            {
                if (!IsLooping)
                    return false;
                framePosition %= frameCount;
            }
            var frame = (int)framePosition;
            var nextFrame = frame + 1 < frameCount ? frame + 1 : IsLooping ? 0 : frame;
            var fraction = (float)(framePosition - frame);
            _currentVolume += volumeStep;
            var gain = _currentVolume / 32768;
            var left = Interpolate(samples[frame * channels], samples[nextFrame * channels]);
            buffer[i] += left * gain;
            buffer[i + 1] += (channels == 1
                ? left : Interpolate(samples[frame * 2 + 1], samples[nextFrame * 2 + 1])) * gain;
            framePosition += frameStep;

            float Interpolate(float a, float b) => a + (b - a) * fraction;
        }
        _currentVolume = targetVolume;
        _position = framePosition / pcm.Rate;
        return !IsStopped;
    }
}
