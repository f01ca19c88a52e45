/*
 * Checks that a clip started through the current mixer still reports that it is playing after 100
 * ms of real time and a further window frame.
 */
using Movra.Engine.Assets;
using Movra.Engine.Audio;
using Movra.Engine.Tests.Drawing;

namespace Movra.Engine.Tests.Audio;

public sealed class WindowAudioTests : WindowTest
{
    [WindowFact]
    public void A_sound_plays_in_a_window_with_or_without_a_sound_device()
    {
        Window.RunFrame(0.01f);
        var clip = new AudioClip(File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "Audio", "tone.wav")));
        var source = AudioMixer.Current.PlayOnce(clip);
        Thread.Sleep(100);
        Window.RunFrame(0.1f);
        Assert.True(source.IsPlaying);
    }
}
