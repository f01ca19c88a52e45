using System.Numerics;

namespace Movra.Engine.Widgets;

/// <summary>What a panel remembers of a widget that it draws.</summary>
internal struct WidgetSlot
{
    /// <summary>The first quad within the run and the room for more.</summary>
    public int First;
    public int Capacity;

    /// <summary>The placement that the quads were written for, from the widget's space to the panel's.</summary>
    public Matrix3x2 ToPanel;
    public int TransformVersion;

    /// <summary>The area that was kept free of widgets drawn in between.</summary>
    public Rect Area;

    /// <summary>The frame of the last move; quads rest on whole pixels once it is over.</summary>
    public int MovedAt;
    public bool IsKnown;
    public bool IsResting;
    public bool IsChanged;
}
