using System.Numerics;

namespace Movra.Engine.Widgets;

/// <summary>A finger on the screen, or the mouse.</summary>
public sealed class PointerTouch
{
    /// <summary>The position in pixels from the window's lower left corner.</summary>
    public Vector2 Position { get; internal set; }

    /// <summary>The movement that is being handled, in pixels; zero once its handlers have run.</summary>
    public Vector2 Delta { get; internal set; }

    /// <summary>The movement since the press, in pixels.</summary>
    public Vector2 TotalDelta => IsPressed ? Position - PressPosition : Vector2.Zero;

    /// <summary>The point where the pointer hits <see cref="Hovered"/>, in world space.</summary>
    public Vector3 WorldPoint { get; internal set; }

    /// <summary>The object under the pointer, or null.</summary>
    public SceneObject? Hovered { get; internal set; }

    /// <summary>The object that was pressed. It stays set while the handlers of the release run.</summary>
    public SceneObject? Pressed { get; internal set; }

    /// <summary>The object whose component handles the drag, or null.</summary>
    public SceneObject? Dragged { get; internal set; }

    public bool IsPressed { get; internal set; }

    public bool IsDragging { get; internal set; }

    /// <summary>The number of the finger; 0 for the mouse pointer.</summary>
    internal int Finger;
    internal Vector2 PressPosition;
    internal double PressTime;
    internal bool LongPressSent;
    internal bool IsConsumed;
    internal IDragReceiver? DragReceiver;
    internal SceneObject? LastClicked;
    internal double LastClickTime = double.MinValue;
}
