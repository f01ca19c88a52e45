namespace Movra.Game;

// Positions tips and menus beside the widgets that they belong to.
public partial class UIMgr
{
    /// <summary>The margin between pop-ups and the window's right and lower edges, in units of the UI world.</summary>
    private const float EdgeMargin = 0.1f;

    /// <summary>Moves a pop-up back into the window if it is partly outside.</summary>
    public static void EnsureUIInDesktop(SceneObject obj)
    {
        WidgetTree.UpdateLayout(obj);
        var bounds = WidgetTree.GetBounds(obj);
        var pivot = obj.GetComponent<Widget>()?.Pivot.GetOffset() ?? new Vector2(0.5f);
        var lowerLeft = obj.Transform.TransformPoint(new Vector3(-bounds.Width * pivot.X, -bounds.Height * pivot.Y, 0));
        var upperRight =
            obj.Transform.TransformPoint(new Vector3(bounds.Width * (1 - pivot.X), bounds.Height * (1 - pivot.Y), 0));
        var view = VisibleRect;
        var x = upperRight.X > view.Right ? view.Right - upperRight.X - EdgeMargin
            : lowerLeft.X < view.X ? view.X - lowerLeft.X : 0;
        var y = upperRight.Y > view.Top ? view.Top - upperRight.Y
            : lowerLeft.Y < view.Y ? view.Y - lowerLeft.Y + EdgeMargin : 0;
        obj.Transform.Position += new Vector3(x, y, 0);
    }

    /// <summary>Returns the corner of the window that is nearest to a position in the UI world.</summary>
    public static Pivot GetPivotInScreenArea(Vector3 pos) => (pos.X > 0, pos.Y > 0) switch
    {
        (true, true) => Pivot.TopRight,
        (true, false) => Pivot.BottomRight,
        (false, true) => Pivot.TopLeft,
        _ => Pivot.BottomLeft,
    };

    /// <summary>Puts a widget beside another one, on the side where the window has more room.</summary>
    public static void SetWidgetPosNearRef(Widget widget, Widget refWidget)
    {
        var (corners, refCorners) = (widget.WorldCorners, refWidget.WorldCorners);
        var halfSize = (corners[2] - corners[0]) / 2;
        var windowCorner = GetPivotInScreenArea(refWidget.Transform.Position).GetOffset();
        // Places the widget diagonally beside the reference widget, away from the window's nearest corner.
        var x = windowCorner.X > 0 ? refCorners[0].X - halfSize.X : refCorners[2].X + halfSize.X;
        var y = windowCorner.Y > 0 ? refCorners[0].Y - halfSize.Y : refCorners[2].Y + halfSize.Y;
        var centerOffset = (corners[0] + corners[2]) / 2 - widget.Transform.Position;
        widget.Transform.Position = new Vector3(x, y, 0) - centerOffset with { Z = 0 };
        EnsureUIInDesktop(widget.Object);
    }

    /// <summary>Returns the position of a pivot point of the pressed widget, in the UI world.</summary>
    public static Vector2 GetTipPopPosition(Pivot pivot) =>
        GetTipPopPosition(PointerEvents.Current.Pointer.Pressed, pivot);

    /// <summary>Returns the position of a pivot point of the widget under the pointer, in the UI world.</summary>
    public static Vector2 GetTipPopHoverPosition(Pivot pivot) =>
        GetTipPopPosition(PointerEvents.Current.Pointer.Hovered, pivot);

    /// <summary>
    /// Returns the position of a pivot point of an object's widget, in the UI world. If the object is null, uses the
    /// object touched last.
    /// </summary>
    public static Vector2 GetTipPopPosition(SceneObject? obj, Pivot pivot)
    {
        if (obj == null)
            obj = PointerEvents.Current.LastTouched;
        if (obj == null)
            return Vector2.Zero;
        if (obj.GetComponent<Widget>() is not { } widget)
            return new Vector2(obj.Transform.Position.X, obj.Transform.Position.Y);
        var corners = widget.WorldCorners;
        var (lowerLeft, upperRight) =
            (new Vector2(corners[0].X, corners[0].Y), new Vector2(corners[2].X, corners[2].Y));
        return lowerLeft + (upperRight - lowerLeft) * pivot.GetOffset();
    }
}
