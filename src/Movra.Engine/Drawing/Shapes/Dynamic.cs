namespace Movra.Engine.Drawing.Shapes;

/// <summary>
/// Marks a small model that often appears, disappears, starts or stops moving. It is left out of the cached image of
/// static objects and casts no sun shadow, because both would have to be redrawn each time.
/// </summary>
public sealed class Dynamic : Component;
