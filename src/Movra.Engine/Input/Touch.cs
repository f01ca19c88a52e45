using System.Numerics;

namespace Movra.Engine.Input;

/// <summary>
/// A finger on the screen, which is what the held mouse counts as. In pixels from the lower left corner.
/// </summary>
public readonly record struct Touch(TouchPhase Phase, Vector2 Position, Vector2 Delta);
