using System.Numerics;

namespace Movra.Engine.Widgets;

/// <summary>
/// A component that takes drags which begin on its object or on anything below it that takes none itself.
/// </summary>
public interface IDragReceiver
{
    /// <summary>A drag begins; false leaves it to the next one above.</summary>
    bool OnDragStarted();

    /// <summary>The pointer moved by some pixels, up positive.</summary>
    void OnDragged(Vector2 pixels);

    void OnDragEnded();
}
