namespace Movra.Game;

// Positions tips and menus beside the widgets that they belong to.
public partial class UIMgr
{
    /// <summary>The margin between pop-ups and the window's right and lower edges, in units of the UI world.</summary>
    private const float EdgeMargin = 0.1f;

    /// <summary>Moves a pop-up back into the window if it is partly outside.</summary>
    public static void EnsureUIInDesktop(SceneObject go)
    {
        WidgetTree.UpdateLayout(go);
        var size = WidgetTree.Bounds(go);
        var pivot = go.GetComponent<Widget>()?.Pivot.Offset() ?? new Vector2(0.5f);
        var low = go.Transform.TransformPoint(new Vector3(-size.Width * pivot.X, -size.Height * pivot.Y, 0));
        var high = go.Transform.TransformPoint(new Vector3(size.Width * (1 - pivot.X), size.Height * (1 - pivot.Y), 0));
        var view = UIView;
        var x = high.X > view.Right ? view.Right - high.X - EdgeMargin : low.X < view.X ? view.X - low.X : 0;
        var y = high.Y > view.Top ? view.Top - high.Y : low.Y < view.Y ? view.Y - low.Y + EdgeMargin : 0;
        go.Transform.Position += new Vector3(x, y, 0);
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
        var half = (corners[2] - corners[0]) / 2;
        var corner = GetPivotInScreenArea(refWidget.Transform.Position).Offset();
        // Starts at the corner of the reference widget that is nearest to the window's centre.
        var x = corner.X > 0 ? refCorners[0].X - half.X : refCorners[2].X + half.X;
        var y = corner.Y > 0 ? refCorners[0].Y - half.Y : refCorners[2].Y + half.Y;
        var toCenter = (corners[0] + corners[2]) / 2 - widget.Transform.Position;
        widget.Transform.Position = new Vector3(x, y, 0) - toCenter with { Z = 0 };
        EnsureUIInDesktop(widget.Object);
    }

    /// <summary>Returns the position of a pivot point of the pressed widget, in the UI world.</summary>
    public static Vector2 GetTipPopPosition(Pivot pivot) =>
        GetTipPopPosition(PointerEvents.Current.Touch.Pressed, pivot);

    /// <summary>Returns the position of a pivot point of the widget under the pointer, in the UI world.</summary>
    public static Vector2 GetTipPopHoverPosition(Pivot pivot) =>
        GetTipPopPosition(PointerEvents.Current.Touch.Current, pivot);

    /// <summary>
    /// Returns the position of a pivot point of an object's widget, in the UI world. If the object is null, uses the
    /// object touched last.
    /// </summary>
    public static Vector2 GetTipPopPosition(SceneObject? go, Pivot pivot)
    {
        if (go == null)
            go = PointerEvents.Current.LastTouched;
        if (go == null)
            return Vector2.Zero;
        if (go.GetComponent<Widget>() is not { } widget)
            return new Vector2(go.Transform.Position.X, go.Transform.Position.Y);
        var corners = widget.WorldCorners;
        var (low, high) = (new Vector2(corners[0].X, corners[0].Y), new Vector2(corners[2].X, corners[2].Y));
        return low + (high - low) * pivot.Offset();
    }
}
