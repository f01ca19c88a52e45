using System.Numerics;

namespace Movra.Engine.Widgets;

/// <summary>A component that takes the wheel, over its object or anything below it: steps right and up.</summary>
public interface IScrollReceiver
{
    void OnScroll(Vector2 steps);
}
