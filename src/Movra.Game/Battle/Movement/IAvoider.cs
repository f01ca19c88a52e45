namespace Movra.Game;

/// <summary>An object that steers around obstacles.</summary>
public interface IAvoider
{
    /// <summary>The distance beyond which obstacles are ignored.</summary>
    float avoidanceDistance { get; set; }

    /// <summary>
    /// The angle in degrees from the direction in which the object faces. Obstacles at this angle or more are ignored.
    /// </summary>
    float avoidanceAngle { get; set; }

    float avoidanceStrength { get; set; }

    /// <summary>The exponent that determines how a push weakens with distance.</summary>
    float avoidancePower { get; set; }

    /// <summary>The weight of the object's own movement compared with the pushes of the obstacles.</summary>
    float persistance { get; set; }

    Transform Transform { get; }

    Obstacle? ownObstacle { get; }
}
