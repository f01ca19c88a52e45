/*
 * Checks how many particles a system holds over time and how far they move. The tests set a
 * system's values, run the host for a known time and compare the count and the bounds with numbers
 * worked out by hand, with tolerances because time advances in frames.
 */
using System.Numerics;
using Movra.Engine.Particles;

namespace Movra.Engine.Tests.Particles;

public class ParticleSystemTests : HostTest
{
    [Fact]
    public void A_system_emits_at_its_rate_stops_after_its_duration_and_can_be_restarted()
    {
        var system = new SceneObject("smoke").AddComponent<ParticleSystem>();
        (system.Rate, system.Burst, system.Duration, system.IsLoop, system.Life) =
            (20, 5, 1, false, new Vector2(0.5f, 0.5f));
        system.Restart();
        // Set after the restart, so the burst must wait for a frame instead of appearing at the
        // old position.
        system.Transform.Position = new Vector3(0, 100, 0);
        Host.Run(0.4f);
        Assert.True(system.Bounds.Min.Y >= 100, "particles appeared before the system was in its place");
        Assert.Equal(5 + 8, system.Count, 1.0);
        Host.Run(0.4f);
        // At 0.8 seconds the burst has died, and a life of 0.5 at a rate of 20 leaves 10.
        Assert.Equal(10, system.Count, 1.0);
        Host.Run(0.3f);
        // At 1.1 seconds emission has ended, but the last particles live until about 1.5.
        Assert.Equal((false, true), (system.IsPlaying, system.IsAlive));
        Host.Run(0.5f);
        Assert.False(system.IsAlive);

        // Restarts the system the way the game reuses pooled effects.
        system.Clear();
        system.Simulate(0.0001f);
        system.Play();
        Host.Run(0.2f);
        Assert.Equal(5 + 4, system.Count, 1.0);

        system.Object.SetActive(false);
        system.Object.SetActive(true);
        Host.Run(0.1f);
        // Reactivation starts afresh: a new burst of 5 and 0.1 seconds at a rate of 20.
        Assert.Equal(5 + 2, system.Count, 1.0);
        Assert.Empty(Logged);
    }

    [Fact]
    public void Particles_rise_from_the_object_with_its_scale_and_obey_force()
    {
        var system = new SceneObject("spark").AddComponent<ParticleSystem>();
        system.Transform.Position = new Vector3(10, 0, 0);
        system.Transform.LocalScale = new Vector3(2);
        (system.Rate, system.Spread, system.Speed, system.Life) = (0, 0, new Vector2(3, 3), new Vector2(9, 9));
        system.Emit(1);
        Host.Run(1);
        // A speed of 3 for one second, doubled by the object's scale, gives 6.
        Assert.Equal(6, system.Bounds.Max.Y, 0.1f);

        system.Force = new Vector3(0, -6, 0);
        Host.Run(1);
        // In the second second, 3 * 1 - 6 / 2 * 1 = 0, so the particle rises and falls back to the
        // same height.
        Assert.Equal(6, system.Bounds.Max.Y, 0.3f);
        Assert.Equal(10, system.Bounds.Center.X, 0.1f);
    }
}
