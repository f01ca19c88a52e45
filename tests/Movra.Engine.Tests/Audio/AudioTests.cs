using Movra.Engine.Assets;
using Movra.Engine.Audio;

namespace Movra.Engine.Tests.Audio;

public sealed class AudioTests : HostTest
{
    private const float ToneSeconds = 0.5f;
    private const float Amplitude = 12000f / 32768;

    [Theory]
    [InlineData("tone.wav", 0.001f)]
    [InlineData("tone.ogg", 0.01f)]
    [InlineData("tone.mp3", 0.15f)]
    public void Every_format_is_read_without_a_device(string file, float tolerance)
    {
        var mixer = AudioMixer.Current;
        mixer.EnableManualMixing();
        var clip = LoadClip(file);
        Assert.Equal(ToneSeconds, clip.Length, tolerance);
        mixer.PlayOnce(clip);
        Assert.Equal(Amplitude, Mix(mixer, 0.4f).Max(), 0.06f);
    }

    [Theory]
    [InlineData("tone.wav")]
    [InlineData("tone.ogg")]
    [InlineData("tone.mp3")]
    public void A_broken_file_is_refused_or_read_in_part(string file)
    {
        var bytes = File.ReadAllBytes(PathOf(file));
        foreach (var brokenBytes in new[] { bytes[..3], bytes[..60], bytes[..(bytes.Length / 2)],
            [.. bytes[..100], .. new byte[500]] })
        {
            try
            {
                Assert.InRange(new AudioClip(brokenBytes).Length, 0, 1);
            }
            catch (InvalidDataException)
            {
                // A broken file may also be refused instead of being read in part.
            }
        }
        Assert.Throws<InvalidDataException>(() => new AudioClip("<html></html>"u8.ToArray()));
    }

    [Fact]
    public void A_source_plays_on_time_without_a_sound_device()
    {
        Assert.False(AudioMixer.Current.IsMixing);
        var source = new SceneObject("o").AddComponent<AudioSource>();
        source.Play();
        Assert.False(source.IsPlaying);
        source.Clip = LoadClip("tone.wav");
        source.Play();
        Host.Run(0.4f);
        Assert.True(source.IsPlaying);
        source.Pause();
        Host.Run(1);
        Assert.Equal((false, 0.4f), (source.IsPlaying, MathF.Round(source.Position, 2)));
        source.Resume();
        Assert.True(source.IsPlaying);
        Host.Run(0.2f);
        Assert.False(source.IsPlaying);

        (source.Pitch, source.Loop) = (2, true);
        source.Play();
        Host.Run(0.35f);
        Assert.Equal(0.2f, source.Position, 0.02f);
        source.Object.SetActive(false);
        Assert.False(source.IsPlaying);
    }

    [Fact]
    public void A_sound_played_once_is_destroyed_when_it_ends()
    {
        var source = AudioMixer.Current.PlayOnce(LoadClip("tone.wav"), 0.3f);
        Host.Run(0.4f);
        Assert.True(source.IsPlaying);
        Host.Run(0.2f);
        Assert.True(source == null);
    }

    [Fact]
    public void Sounds_are_mixed_with_their_volume_and_loop_without_a_gap()
    {
        var mixer = AudioMixer.Current;
        mixer.EnableManualMixing();
        var source = mixer.PlayOnce(LoadClip("tone.wav"), 0.5f);
        source.Loop = true;
        Mix(mixer, 0.1f);
        var samples = Mix(mixer, 2);
        // 202 stereo samples cover a whole period of the 440 Hz tone, so each group of them has a peak unless there is
        // a gap.
        for (var i = 0; i + 202 <= samples.Length; i += 202)
            Assert.Equal(Amplitude / 2, samples[i..(i + 202)].Max(), 0.01f);
        mixer.MasterVolume = 0.5f;
        mixer.PlayOnce(LoadClip("tone.wav"));
        Mix(mixer, 0.1f);
        Assert.InRange(Mix(mixer, 0.1f).Max(), Amplitude / 4, Amplitude * 0.75f);

        source.Stop();
        Mix(mixer, 0.5f);
        Assert.Equal(0, Mix(mixer, 0.1f).Max());
    }

    private static float[] Mix(AudioMixer mixer, float seconds)
    {
        var samples = new float[2 * (int)(seconds * 44100)];
        mixer.Mix(samples);
        return samples;
    }

    private static string PathOf(string file) => Path.Combine(AppContext.BaseDirectory, "Audio", file);

    private static AudioClip LoadClip(string file) => new(File.ReadAllBytes(PathOf(file)));
}
