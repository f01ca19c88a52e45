using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Movra.Engine.Assets;
using Raylib_cs;

namespace Movra.Engine.Audio;

/// <summary>
/// Mixes all sources into the sound device. Without one, or without a window, nothing is heard and all else goes on:
/// sources tell when they have played to their end.
/// </summary>
public sealed unsafe class AudioMixer : IDisposable
{
    /// <summary>Frames a second, each with two channels.</summary>
    public const int Rate = 44100;

    private static AudioMixer? s_heard;

    private readonly Lock _lock = new();
    private readonly List<Voice> _voices = [];
    private readonly List<AudioSource> _once = [];
    private readonly AudioStream? _stream;
    private SceneObject? _place;
    private volatile float _volume = 1;
    private volatile bool _isHidden;

    public AudioMixer()
    {
        GameHost.Current.FrameAdvanced += DropFinished;
        if (!GameHost.Current.HasWindow)
            return;
        if (MayHaveDevice())
            Raylib.InitAudioDevice();
        if (!Raylib.IsAudioDeviceReady())
        {
            Log.Info("there is no sound device");
            return;
        }
        IsAudible = true;
        s_heard = this;
        GameHost.Current.Application.FocusChanged += focus => _isHidden = !focus;
        var stream = Raylib.LoadAudioStream(Rate, 32, 2);
        Raylib.SetAudioStreamCallback(stream, &Fill);
        Raylib.PlayAudioStream(stream);
        _stream = stream;
    }

    public static AudioMixer Current => GameHost.Current.Service<AudioMixer>();

    /// <summary>True when there is a device to hear it on, or <see cref="Mix"/> is called by hand.</summary>
    public bool IsAudible { get; private set; }

    /// <summary>How loud everything is, from 0 to 1.</summary>
    public float ListenerVolume
    {
        get => _volume;
        set => _volume = Math.Clamp(value, 0, 1);
    }

    /// <summary>
    /// Plays a clip once, or for ever when the source is told to loop. The source is destroyed when it ends.
    /// </summary>
    public AudioSource PlayOnce(AudioClip clip, float volume = 1)
    {
        if (_place == null)
        {
            _place = new SceneObject("Sounds");
            _place.KeepAcrossScenes();
        }
        var source = _place.AddComponent<AudioSource>();
        (source.Clip, source.Volume) = (clip, volume);
        source.Play();
        _once.Add(source);
        return source;
    }

    /// <summary>
    /// Keeps what is played for <see cref="Mix"/> where there is no device: for recordings and tests.
    /// </summary>
    public void MixManually() => IsAudible = true;

    /// <summary>Replaces stereo frames by what is heard next.</summary>
    public void Mix(Span<float> frames)
    {
        frames.Clear();
        var master = _isHidden ? 0 : _volume;
        lock (_lock)
            for (var i = _voices.Count - 1; i >= 0; i--)
                if (!_voices[i].Mix(frames, Rate, master))
                    _voices.RemoveAt(i);
        // Many loud sounds at once are bent down instead of cut off.
        foreach (ref var sample in frames)
            if (Math.Abs(sample) > 0.8f)
                sample = MathF.CopySign(0.8f + 0.2f * MathF.Tanh((Math.Abs(sample) - 0.8f) * 5), sample);
    }

    public void Dispose()
    {
        if (_stream is not { } stream)
            return;
        Raylib.UnloadAudioStream(stream);
        // The library waits for ever for a sound server that has gone meanwhile.
        Task.Run(Raylib.CloseAudioDevice).Wait(TimeSpan.FromSeconds(1));
        s_heard = null;
    }

    internal void Add(Voice voice)
    {
        if (!IsAudible)
            return;
        lock (_lock)
            _voices.Add(voice);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Fill(void* buffer, uint frames)
    {
        var samples = new Span<float>(buffer, (int)frames * 2);
        if (s_heard is { } mixer)
            mixer.Mix(samples);
        else
            samples.Clear();
    }

    /// <summary>
    /// On a Linux machine without sound the system's library fills the console with complaints when it is asked.
    /// </summary>
    private static bool MayHaveDevice()
    {
        if (!OperatingSystem.IsLinux() || Environment.GetEnvironmentVariable("PULSE_SERVER") is { Length: > 0 })
            return true;
        var runtime = Environment.GetEnvironmentVariable("XDG_RUNTIME_DIR") ?? "/run";
        return File.Exists(Path.Combine(runtime, "pulse/native"))
            || (Directory.Exists("/dev/snd") && Directory.EnumerateFiles("/dev/snd", "pcm*p").Any());
    }

    private void DropFinished()
    {
        for (var i = _once.Count - 1; i >= 0; i--)
        {
            if (_once[i] is { IsDestroyed: false } source)
            {
                if (source.IsPlaying || source.IsPaused)
                    continue;
                EngineObject.Destroy(source);
            }
            _once.RemoveAt(i);
        }
    }
}
