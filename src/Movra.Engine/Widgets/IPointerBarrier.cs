namespace Movra.Engine.Widgets;

/// <summary>
/// Keeps drags and the wheel that nothing below it takes from going on to <see cref="PointerEvents.Fallback"/>.
/// </summary>
public interface IPointerBarrier
{
    bool IsBarrier { get; }
}
