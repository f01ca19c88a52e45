namespace Movra.Engine.Drawing.Shapes;

/// <summary>
/// Marks a small model that keeps coming, going, starting and stopping. It stays out of the kept picture and the sun's
/// shadows, both of which would otherwise be drawn anew each time.
/// </summary>
public sealed class Dynamic : Component;
