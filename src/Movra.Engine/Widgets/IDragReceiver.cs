using System.Numerics;

namespace Movra.Engine.Widgets;

/// <summary>
/// A component that handles drags that begin on its object, or on an object below it that doesn't handle them itself.
/// </summary>
public interface IDragReceiver
{
    /// <summary>Called when a drag begins. Returns false to leave the drag to the next receiver above.</summary>
    bool OnDragStarted();

    /// <summary>Called when the pointer has moved by some pixels, up positive.</summary>
    void OnDragged(Vector2 pixels);

    void OnDragEnded();
}
