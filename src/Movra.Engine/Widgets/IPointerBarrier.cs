namespace Movra.Engine.Widgets;

/// <summary>
/// Keeps events from reaching <see cref="PointerEvents.Fallback"/>: drags and wheel turns on its own object, or on
/// objects below it, that none of them handles.
/// </summary>
public interface IPointerBarrier
{
    bool IsBarrier { get; }
}
