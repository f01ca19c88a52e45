using System.Numerics;

namespace Movra.Engine.Widgets;

/// <summary>
/// A component that handles turns of the mouse wheel over its object or a child object. Steps to the right and up are
/// positive.
/// </summary>
public interface IScrollReceiver
{
    void OnScroll(Vector2 steps);
}
