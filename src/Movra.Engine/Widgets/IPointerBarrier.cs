namespace Movra.Engine.Widgets;

/// <summary>
/// A component that can keep drags and wheel turns from reaching <see cref="PointerEvents.Fallback"/>, if neither its
/// object nor a child object has handled them.
/// </summary>
public interface IPointerBarrier
{
    bool IsBarrier { get; }
}
