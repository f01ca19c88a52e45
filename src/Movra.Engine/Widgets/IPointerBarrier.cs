namespace Movra.Engine.Widgets;

/// <summary>
/// A component that can keep drags and wheel turns that nothing has handled from reaching <see
/// cref="PointerEvents.Fallback"/>. It affects its own object and all child objects.
/// </summary>
public interface IPointerBarrier
{
    bool IsBarrier { get; }
}
