using System.Numerics;

namespace Movra.Engine.Widgets;

/// <summary>Computes movements that slow down smoothly.</summary>
public static class Springs
{
    /// <summary>Slows a speed down over the given time and returns the distance covered meanwhile.</summary>
    public static Vector2 Dampen(ref Vector2 speed, float strength, float seconds)
    {
        if (strength <= 0)
            return speed * seconds;
        var remaining = MathF.Exp(-strength * seconds);
        var distance = speed * ((1 - remaining) / strength);
        speed *= remaining;
        return distance;
    }

    /// <summary>
    /// Returns the fraction of the remaining distance, from 0 to 1, that a spring covers in the given time.
    /// </summary>
    public static float GetApproachFraction(float strength, float seconds) => 1 - MathF.Exp(-strength * seconds);
}
