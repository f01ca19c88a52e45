using Movra.Engine.Assets;

namespace Movra.Engine.Audio;

/// <summary>Plays one clip at a time from an object. It falls silent when the object is switched off.</summary>
public sealed class AudioSource : Component
{
    private Voice? _voice;
    private AudioClip? _clip;
    private double _at;
    private double _since;

    /// <summary>Another clip ends the sound of the former one.</summary>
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
            Tune();
        }
    } = 1;

    public bool Mute
    {
        get;
        set
        {
            field = value;
            Tune();
        }
    }

    /// <summary>How fast and high it plays; 1 is as recorded.</summary>
    public float Pitch
    {
        get;
        set
        {
            Settle();
            field = Math.Max(0, value);
            Tune();
        }
    } = 1;

    public bool Loop
    {
        get;
        set
        {
            Settle();
            field = value;
            Tune();
        }
    }

    public bool PlayOnStart { get; set; }

    public bool IsPaused { get; private set; }

    /// <summary>True until the clip has ended, also when nothing can be heard.</summary>
    public bool IsPlaying => _voice != null && !IsPaused && (Loop || Position < Length);

    /// <summary>Seconds into the clip.</summary>
    public float Position => (float)Where();

    /// <summary>From the beginning.</summary>
    public void Play()
    {
        Stop();
        if (_clip == null || !Object.ActiveInHierarchy)
            return;
        _voice = new Voice(_clip);
        _since = Time.RealNow;
        Tune();
        AudioMixer.Current.Add(_voice);
    }

    public void Stop()
    {
        if (_voice != null)
            _voice.IsStopped = true;
        _voice = null;
        _at = 0;
        IsPaused = false;
    }

    public void Pause()
    {
        if (!IsPlaying)
            return;
        Settle();
        IsPaused = true;
        Tune();
    }

    public void Resume()
    {
        if (!IsPaused)
            return;
        _since = Time.RealNow;
        IsPaused = false;
        Tune();
    }

    protected internal override void OnStarted()
    {
        if (PlayOnStart && _voice == null)
            Play();
    }

    protected internal override void OnDisabled() => Stop();

    private float Length => _clip is { IsDecoding: false } clip ? clip.Length : float.PositiveInfinity;

    private double Where()
    {
        if (_voice == null)
            return 0;
        var at = IsPaused ? _at : _at + (Time.RealNow - _since) * Pitch;
        var length = Length;
        return at < length ? at : Loop && length > 0 ? at % length : length;
    }

    /// <summary>Notes how far it is before something changes its pace.</summary>
    private void Settle()
    {
        if (_voice == null)
            return;
        _at = Where();
        _since = Time.RealNow;
    }

    private void Tune()
    {
        if (_voice == null)
            return;
        _voice.Volume = Mute ? 0 : Math.Clamp(Volume, 0, 1);
        _voice.Pitch = Pitch;
        _voice.Loops = Loop;
        _voice.IsPaused = IsPaused;
    }
}
