using Movra.Engine.Assets;

namespace Movra.Engine.Audio;

/// <summary>Plays one clip at a time. Stops when its object is deactivated.</summary>
public sealed class AudioSource : Component
{
    private Voice? _voice;
    private AudioClip? _clip;
    private double _storedPosition;
    private double _storedTime;

    /// <summary>The clip to play. Setting another clip stops the current one.</summary>
    public AudioClip? Clip
    {
        get => _clip;
        set
        {
            if (ReferenceEquals(_clip, value))
                return;
            Stop();
            _clip = value;
        }
    }

    /// <summary>From 0 to 1.</summary>
    public float Volume
    {
        get;
        set
        {
            field = value;
            UpdateVoice();
        }
    } = 1;

    public bool Mute
    {
        get;
        set
        {
            field = value;
            UpdateVoice();
        }
    }

    /// <summary>Playback rate, which changes both speed and pitch. 1 plays the clip as recorded.</summary>
    public float Pitch
    {
        get;
        set
        {
            StorePosition();
            field = Math.Max(0, value);
            UpdateVoice();
        }
    } = 1;

    public bool Loop
    {
        get;
        set
        {
            StorePosition();
            field = value;
            UpdateVoice();
        }
    }

    public bool PlaysOnStart { get; set; }

    public bool IsPaused { get; private set; }

    /// <summary>Whether the clip is running and not paused. Also correct without a sound device.</summary>
    public bool IsPlaying => _voice != null && !IsPaused && (Loop || Position < Length);

    /// <summary>Position in the clip in seconds.</summary>
    public float Position => (float)CalculatePosition();

    /// <summary>Plays the clip from the beginning.</summary>
    public void Play()
    {
        Stop();
        if (_clip == null || !Object.ActiveInHierarchy)
            return;
        _voice = new Voice(_clip);
        _storedTime = Time.RealNow;
        UpdateVoice();
        AudioMixer.Current.AddVoice(_voice);
    }

    public void Stop()
    {
        if (_voice != null)
            _voice.IsStopped = true;
        _voice = null;
        _storedPosition = 0;
        IsPaused = false;
    }

    public void Pause()
    {
        if (!IsPlaying)
            return;
        StorePosition();
        IsPaused = true;
        UpdateVoice();
    }

    public void Resume()
    {
        if (!IsPaused)
            return;
        _storedTime = Time.RealNow;
        IsPaused = false;
        UpdateVoice();
    }

    protected internal override void OnStarted()
    {
        if (PlaysOnStart && _voice == null)
            Play();
    }

    protected internal override void OnDisabled() => Stop();

    private float Length => _clip is { IsDecoding: false } clip ? clip.Length : float.PositiveInfinity;

    private double CalculatePosition()
    {
        if (_voice == null)
            return 0;
        var position = IsPaused ? _storedPosition : _storedPosition + (Time.RealNow - _storedTime) * Pitch;
        var length = Length;
        return position < length ? position : Loop && length > 0 ? position % length : length;
    }

    /// <summary>
    /// Stores the current position. Called before the pitch or looping changes, because the position is calculated from
    /// them, and before a pause.
    /// </summary>
    private void StorePosition()
    {
        if (_voice == null)
            return;
        _storedPosition = CalculatePosition();
        _storedTime = Time.RealNow;
    }

    private void UpdateVoice()
    {
        if (_voice == null)
            return;
        _voice.Volume = Mute ? 0 : Math.Clamp(Volume, 0, 1);
        _voice.Pitch = Pitch;
        _voice.IsLooping = Loop;
        _voice.IsPaused = IsPaused;
    }
}
