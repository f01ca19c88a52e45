/*
 * Checks that seeded random numbers are repeatable and that local ids do not collide.
 */
namespace Movra.Game.Tests.Core;

public class RandomNumberAndIdTests
{
    [Fact]
    public void The_same_seed_always_gives_the_same_random_numbers()
    {
        var random = new XRandom();
        random.SetSeed(0);
        Assert.Equal([0.90766376f, 0.40308887f, 0.17434266f], [random.value, random.value, random.value]);
        Assert.Equal(3, random.debugCount);

        random.SetSeed(0);
        Assert.Equal(9, random.GetRangedInt(0, 10));
        // Each call uses up one number: 0.907 * 10 is cut to 9, and 10 + 0.40308887 * 10 gives
        // 14.030889.
        Assert.Equal(14.030889f, random.Range(10, 20));
    }

    [Fact]
    public void Ids_stay_unique_when_the_clock_is_set_back()
    {
        // A year ahead, so that ids made earlier in this process cannot affect the counter.
        using var clock = new ManualClock { UtcNow = DateTimeOffset.UtcNow.AddYears(1) };
        var ids = new List<string> { LocalUIDGenerator.NextUID(), LocalUIDGenerator.NextUID() };
        clock.Advance(-3600);
        ids.Add(LocalUIDGenerator.NextUID());
        clock.Advance(3601);
        ids.Add(LocalUIDGenerator.NextUID());

        Assert.Equal(4, ids.Distinct().Count());
        // One second past the latest time used, the counter starts again at 0.
        Assert.Matches("^c-[0-9]+-0$", ids[3]);
    }
}
