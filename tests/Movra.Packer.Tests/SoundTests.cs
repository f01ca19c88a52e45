using System.Runtime.InteropServices;
using Movra.Packer.Sounds;

namespace Movra.Packer.Tests;

public class SoundTests
{
    [Fact]
    public void ALoopLastsItsBeatsAndHasNoSeam()
    {
        var wave = Synthesiser.Render(new Recipe([new Track("pluck", "A4/2 E4/2"), new Track("pad", "1/4", Chords: "Am")], Tempo: 120, Loop: true));
        var samples = MemoryMarshal.Cast<byte, short>(wave.AsSpan(44));
        Assert.Equal(2.0, samples.Length / 32000.0, 3);
        // The step over the seam is no larger than the steps within.
        var largest = 0;
        for (var i = 1; i < samples.Length; i++)
            largest = Math.Max(largest, Math.Abs(samples[i] - samples[i - 1]));
        Assert.InRange(Math.Abs(samples[0] - samples[^1]), 0, largest);
        Assert.True(samples[..1000].ToArray().Max(Math.Abs) > 100, "the end rings on over the beginning");
    }
}
