namespace Movra.Engine.Drawing.Shapes;

/// <summary>
/// Marks a small model that often appears, disappears, starts or stops. It is left out of the cached image of static
/// objects and casts no sun shadow, because both would be redrawn each time.
/// </summary>
public sealed class Dynamic : Component;
