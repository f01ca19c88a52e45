using System.Runtime.InteropServices;
using Movra.Packer.Sounds;

namespace Movra.Packer.Tests;

public class SoundTests
{
    [Fact]
    public void ALoopLastsForItsBeatsAndRepeatsSmoothly()
    {
        var wave = Synthesiser.Render(
            new SoundDefinition([new Track("pluck", "A4/2 E4/2"), new Track("pad", "1/4", Chords: "Am")], Tempo: 120,
                Loop: true));
        var samples = MemoryMarshal.Cast<byte, short>(wave.AsSpan(44));
        Assert.Equal(2.0, samples.Length / 32000.0, 3);
        // The step from the last sample to the first must be no larger than the steps within the loop.
        var largest = 0;
        for (var i = 1; i < samples.Length; i++)
            largest = Math.Max(largest, Math.Abs(samples[i] - samples[i - 1]));
        Assert.InRange(Math.Abs(samples[0] - samples[^1]), 0, largest);
        Assert.True(samples[..1000].ToArray().Max(Math.Abs) > 100, "the last notes must ring on into the next loop");
    }

    [Theory]
    [InlineData("pluck", "A4", 440)]
    [InlineData("pluck", "B5", 987.77)]
    [InlineData("pluck", "C#6", 1108.73)]
    [InlineData("pad", "Bb3", 233.08)]
    public void NotesAreInTune(string voice, string note, double pitch)
    {
        var wave = Synthesiser.Render(new SoundDefinition([new Track(voice, note + "/3")], Room: 0));
        var samples = MemoryMarshal.Cast<byte, short>(wave.AsSpan(44)).Slice(1000, 12000).ToArray();
        // The right pitch must be clearly stronger than pitches a tenth of a semitone higher or lower.
        var expectedStrength = Strength(pitch);
        Assert.True(expectedStrength > Strength(pitch * 1.006) && expectedStrength > Strength(pitch / 1.006));

        double Strength(double hertz)
        {
            var sum = System.Numerics.Complex.Zero;
            for (var i = 0; i < samples.Length; i++)
                sum += System.Numerics.Complex.FromPolarCoordinates(samples[i], Math.Tau * hertz * i / 32000);
            return sum.Magnitude;
        }
    }
}
