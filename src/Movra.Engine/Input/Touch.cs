using System.Numerics;

namespace Movra.Engine.Input;

/// <summary>
/// A touch on the screen, or the mouse while its button is held. The position is in pixels from the lower left corner.
/// </summary>
public readonly record struct Touch(TouchPhase Phase, Vector2 Position, Vector2 Delta);
