using System.Numerics;

namespace Movra.Engine.Widgets;

/// <summary>A finger on the screen, or the mouse.</summary>
public sealed class PointerTouch
{
    /// <summary>In pixels from the window's lower left corner.</summary>
    public Vector2 Position { get; internal set; }

    /// <summary>Pixels since the last frame.</summary>
    public Vector2 Delta { get; internal set; }

    /// <summary>Pixels since the press.</summary>
    public Vector2 TotalDelta => IsPressed ? Position - PressedAt : Vector2.Zero;

    /// <summary>Where the pointer lies on the object under it, in the world.</summary>
    public Vector3 WorldPoint { get; internal set; }

    /// <summary>The object under the pointer, or null.</summary>
    public SceneObject? Current { get; internal set; }

    /// <summary>The object that was pressed; it stays through the handlers of the release.</summary>
    public SceneObject? Pressed { get; internal set; }

    /// <summary>The object whose component takes the drag, or null.</summary>
    public SceneObject? Dragged { get; internal set; }

    public bool IsPressed { get; internal set; }

    public bool IsDragging { get; internal set; }

    /// <summary>0 for the pointer itself.</summary>
    internal int Finger;
    internal Vector2 PressedAt;
    internal double PressedTime;
    internal bool LongPressSent;
    internal bool IsConsumed;
    internal IDragReceiver? DragReceiver;
    internal SceneObject? LastClicked;
    internal double LastClickTime = double.MinValue;
}
