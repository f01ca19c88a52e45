using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Movra.Engine.Assets;
using Raylib_cs;

namespace Movra.Engine.Audio;

/// <summary>
/// Mixes the sounds of all sources and sends them to the sound device. Without a device or a window nothing is heard,
/// but sources still report when they have ended.
/// </summary>
public sealed unsafe class AudioMixer : IDisposable
{
    /// <summary>Stereo frames per second.</summary>
    public const int SampleRate = 44100;

    private static AudioMixer? s_active;

    private readonly Lock _lock = new();
    private readonly List<Voice> _voices = [];
    private readonly List<AudioSource> _oneShots = [];
    private readonly AudioStream? _stream;
    private SceneObject? _oneShotParent;
    private volatile float _volume = 1;
    private volatile bool _isHidden;

    public AudioMixer()
    {
        GameHost.Current.FrameAdvanced += RemoveFinishedOneShots;
        if (!GameHost.Current.HasWindow)
            return;
        if (MayHaveDevice())
            Raylib.InitAudioDevice();
        if (!Raylib.IsAudioDeviceReady())
        {
            Log.Info("there is no sound device");
            return;
        }
        IsMixing = true;
        s_active = this;
        GameHost.Current.Application.VisibilityChanged += focus => _isHidden = !focus;
        var stream = Raylib.LoadAudioStream(SampleRate, 32, 2);
        Raylib.SetAudioStreamCallback(stream, &FillBuffer);
        Raylib.PlayAudioStream(stream);
        _stream = stream;
    }

    public static AudioMixer Current => GameHost.Current.GetService<AudioMixer>();

    /// <summary>Whether sounds are mixed, which needs a sound device or <see cref="EnableManualMixing"/>.</summary>
    public bool IsMixing { get; private set; }

    /// <summary>Overall volume from 0 to 1.</summary>
    public float MasterVolume
    {
        get => _volume;
        set => _volume = Math.Clamp(value, 0, 1);
    }

    /// <summary>
    /// Plays a clip once, or until it is stopped if the returned source is set to loop. The source is destroyed when
    /// the clip has ended.
    /// </summary>
    public AudioSource PlayOnce(AudioClip clip, float volume = 1)
    {
        if (_oneShotParent == null)
        {
            _oneShotParent = new SceneObject("Sounds");
            _oneShotParent.KeepAcrossScenes();
        }
        var source = _oneShotParent.AddComponent<AudioSource>();
        (source.Clip, source.Volume) = (clip, volume);
        source.Play();
        _oneShots.Add(source);
        return source;
    }

    /// <summary>Lets recordings and tests call <see cref="Mix"/> where there is no sound device.</summary>
    public void EnableManualMixing() => IsMixing = true;

    /// <summary>Fills a buffer of stereo frames with the next part of the mix.</summary>
    public void Mix(Span<float> frames)
    {
        frames.Clear();
        var masterVolume = _isHidden ? 0 : _volume;
        lock (_lock)
            for (var i = _voices.Count - 1; i >= 0; i--)
                if (!_voices[i].Mix(frames, SampleRate, masterVolume))
                    _voices.RemoveAt(i);
        // Compresses loud peaks instead of clipping them.
        foreach (ref var sample in frames)
            if (Math.Abs(sample) > 0.8f)
                sample = MathF.CopySign(0.8f + 0.2f * MathF.Tanh((Math.Abs(sample) - 0.8f) * 5), sample);
    }

    public void Dispose()
    {
        if (_stream is not { } stream)
            return;
        Raylib.UnloadAudioStream(stream);
        // Waits at most a second, because the call never returns if the system's sound server has stopped.
        Task.Run(Raylib.CloseAudioDevice).Wait(TimeSpan.FromSeconds(1));
        s_active = null;
    }

    internal void AddVoice(Voice voice)
    {
        if (!IsMixing)
            return;
        lock (_lock)
            _voices.Add(voice);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void FillBuffer(void* buffer, uint frameCount)
    {
        var samples = new Span<float>(buffer, (int)frameCount * 2);
        if (s_active is { } mixer)
            mixer.Mix(samples);
        else
            samples.Clear();
    }

    /// <summary>
    /// Whether to look for a sound device. On a Linux machine without sound, doing so would fill the console with error
    /// messages.
    /// </summary>
    private static bool MayHaveDevice()
    {
        if (!OperatingSystem.IsLinux() || Environment.GetEnvironmentVariable("PULSE_SERVER") is { Length: > 0 })
            return true;
        var runtimeFolder = Environment.GetEnvironmentVariable("XDG_RUNTIME_DIR") ?? "/run";
        return File.Exists(Path.Combine(runtimeFolder, "pulse/native"))
            || (Directory.Exists("/dev/snd") && Directory.EnumerateFiles("/dev/snd", "pcm*p").Any());
    }

    private void RemoveFinishedOneShots()
    {
        for (var i = _oneShots.Count - 1; i >= 0; i--)
        {
            if (_oneShots[i] is { IsDestroyed: false } source)
            {
                if (source.IsPlaying || source.IsPaused)
                    continue;
                EngineObject.Destroy(source);
            }
            _oneShots.RemoveAt(i);
        }
    }
}
