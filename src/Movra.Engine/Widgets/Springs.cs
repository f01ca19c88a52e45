using System.Numerics;

namespace Movra.Engine.Widgets;

/// <summary>How things come to rest.</summary>
public static class Springs
{
    /// <summary>Slows a speed down for some seconds; the way that it covers meanwhile.</summary>
    public static Vector2 Dampen(ref Vector2 speed, float strength, float seconds)
    {
        if (strength <= 0)
            return speed * seconds;
        var left = MathF.Exp(-strength * seconds);
        var way = speed * ((1 - left) / strength);
        speed *= left;
        return way;
    }

    /// <summary>The part of a way that a spring covers in some seconds, from 0 to 1.</summary>
    public static float Approach(float strength, float seconds) => 1 - MathF.Exp(-strength * seconds);
}
