using System.Numerics;

namespace Movra.Engine.Widgets;

/// <summary>
/// A component that handles drags that begin on its object, or on a child object that doesn't handle them itself.
/// </summary>
public interface IDragReceiver
{
    /// <summary>Called when a drag begins. Returns false to leave the drag to a parent object.</summary>
    bool OnDragStarted();

    /// <summary>Called with the pixels that the pointer has moved; right and up are positive.</summary>
    void OnDragged(Vector2 pixels);

    void OnDragEnded();
}
