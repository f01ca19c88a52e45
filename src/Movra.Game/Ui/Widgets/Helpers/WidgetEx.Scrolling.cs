namespace Movra.Game;

public static partial class WidgetEx
{
    /// <summary>
    /// Scrolls to a relative position in the content: x from 0 (left) to 1 (right), y from 0 (top) to 1 (bottom).
    /// </summary>
    public static void ScrollSmooth(this ScrollView scrollView, float x, float y, bool instant = false) =>
        scrollView.ScrollTo(x, y, instant);

    /// <summary>Scrolls just far enough to bring an object's widget into view.</summary>
    public static void SetSceneObjectOnView(this ScrollView scrollView, SceneObject obj, bool instant = false)
    {
        if (obj.GetComponent<Widget>() is { } widget)
            scrollView.SetSceneObjectOnView(widget.WorldCorners, instant);
    }

    /// <summary>
    /// Scrolls just far enough to bring a rectangle into view. Its corners are in world space: bottom left, top left,
    /// top right, bottom right.
    /// </summary>
    public static void SetSceneObjectOnView(this ScrollView scrollView, ReadOnlySpan<Vector3> corners,
        bool instant = false) =>
            scrollView.ScrollIntoView(ToScrollViewSpace(scrollView, corners), instant);

    /// <summary>Does the same as <see cref="SetSceneObjectOnView(ScrollView, SceneObject, bool)"/>.</summary>
    public static void SetExtraSceneObjectOnViewBy(this ScrollView scrollView, SceneObject obj, bool instant = false) =>
        scrollView.SetSceneObjectOnView(obj, instant);

    /// <summary>Scrolls an object's widget to the centre of the view.</summary>
    public static void SetExtraSceneObjectOnViewCenterBy(this ScrollView scrollView, SceneObject obj,
        bool instant = false)
    {
        if (obj.GetComponent<Widget>() is { } widget)
            scrollView.ScrollBy(
                scrollView.Panel.LocalRect.Center - ToScrollViewSpace(scrollView, widget.WorldCorners).Center, instant);
    }

    /// <summary>
    /// Scrolls without animation, so that an object's upper edge is <c>topPadding</c> units above the view's upper
    /// edge.
    /// </summary>
    public static void SetSceneObjectToTop(this ScrollView scrollView, SceneObject obj, float topPadding = 0)
    {
        if (obj.GetComponent<Widget>() is { } widget)
        {
            scrollView.ScrollBy(
                new Vector2(0,
                    scrollView.Panel.LocalRect.Top + topPadding - ToScrollViewSpace(scrollView, widget.WorldCorners)
                        .Top),
                        instant: true);
        }
    }

    /// <summary>Scrolls without animation, so that an object is in the horizontal centre of the view.</summary>
    public static void SetSceneObjectToCenter(this ScrollView scrollView, SceneObject obj)
    {
        if (obj.GetComponent<Widget>() is { } widget)
        {
            scrollView.ScrollBy(
                new Vector2(scrollView.Panel.LocalRect.Center.X - ToScrollViewSpace(scrollView, widget.WorldCorners)
                    .Center.X, 0),
                instant: true);
        }
    }

    /// <summary>Converts a rectangle from world space to the space of the scroll view.</summary>
    internal static Rect ToScrollViewSpace(ScrollView scrollView, ReadOnlySpan<Vector3> corners)
    {
        var (bottomLeft, topRight) = (scrollView.Transform.InverseTransformPoint(corners[0]),
            scrollView.Transform.InverseTransformPoint(corners[2]));
        return Rect.FromEdges(bottomLeft.X, bottomLeft.Y, topRight.X, topRight.Y);
    }
}
