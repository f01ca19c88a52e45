using System.Numerics;

namespace Movra.Engine.Widgets;

/// <summary>A panel's record of a widget that it draws.</summary>
internal struct WidgetSlot
{
    /// <summary>The index of the widget's first quad in the batch.</summary>
    public int FirstQuad;

    /// <summary>The number of quads that are reserved for the widget.</summary>
    public int Capacity;

    /// <summary>The transform from the widget's space to the panel's, as used for the quads in the batch.</summary>
    public Matrix3x2 ToPanel;
    public int TransformVersion;

    /// <summary>
    /// The area that the widget covered when the batches were built. If it leaves this area, the batches are rebuilt.
    /// </summary>
    public Rect Area;

    /// <summary>The frame of the last movement. Some frames later, the quads are aligned with whole pixels.</summary>
    public int LastMovedFrame;
    public bool IsInitialized;
    public bool IsResting;
    public bool IsChanged;
}
