namespace Movra.Game;

/// <summary>What steers around obstacles.</summary>
public interface IAvoider
{
    /// <summary>Obstacles farther away don't push.</summary>
    float avoidanceDistance { get; set; }

    /// <summary>Nor do those that lie so many degrees aside, or more.</summary>
    float avoidanceAngle { get; set; }

    float avoidanceStrength { get; set; }

    /// <summary>The exponent with which a push fades over the distance.</summary>
    float avoidancePower { get; set; }

    /// <summary>The weight of its own way against the pushes.</summary>
    float persistance { get; set; }

    Transform Transform { get; }

    Obstacle? ownObstacle { get; }
}
