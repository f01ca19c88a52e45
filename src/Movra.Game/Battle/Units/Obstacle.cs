namespace Movra.Game;

/// <summary>Something that units steer around.</summary>
public class Obstacle : Component;
