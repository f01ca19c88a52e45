namespace Movra.Game;

public static partial class WidgetEx
{
    /// <summary>
    /// Scrolls to a place in the content: x from 0 at the left end to 1 at the right, y from 0 at the top to 1.
    /// </summary>
    public static void ScrollSmooth(this ScrollView scrollView, float x, float y, bool instant = false) =>
        scrollView.ScrollTo(x, y, instant);

    /// <summary>Scrolls as little as it takes to bring an object's widget into view.</summary>
    public static void SetSceneObjectOnView(this ScrollView scrollView, SceneObject go, bool instant = false)
    {
        if (go.GetComponent<Widget>() is { } widget)
            scrollView.SetSceneObjectOnView(widget.WorldCorners, instant);
    }

    /// <summary>
    /// As above, for a rectangle by its corners in the world: bottom left, top left, top right, bottom right.
    /// </summary>
    public static void SetSceneObjectOnView(this ScrollView scrollView, ReadOnlySpan<Vector3> corners,
        bool instant = false) =>
            scrollView.Show(RectIn(scrollView, corners), instant);

    /// <summary>The same under its other name.</summary>
    public static void SetExtraSceneObjectOnViewBy(this ScrollView scrollView, SceneObject go, bool instant = false) =>
        scrollView.SetSceneObjectOnView(go, instant);

    /// <summary>Scrolls an object's widget to the middle of the view.</summary>
    public static void SetExtraSceneObjectOnViewCenterBy(this ScrollView scrollView, SceneObject go,
        bool instant = false)
    {
        if (go.GetComponent<Widget>() is { } widget)
            scrollView.ScrollBy(
                scrollView.Panel.LocalRect.Center - RectIn(scrollView, widget.WorldCorners).Center, instant);
    }

    /// <summary>Puts an object's upper edge at that of the view, at once, shifted up by some units.</summary>
    public static void SetSceneObjectToTop(this ScrollView scrollView, SceneObject go, float top_padding = 0)
    {
        if (go.GetComponent<Widget>() is { } widget)
        {
            scrollView.ScrollBy(
                new Vector2(0,
                    scrollView.Panel.LocalRect.Top + top_padding - RectIn(scrollView, widget.WorldCorners).Top),
                        instant: true);
        }
    }

    /// <summary>Puts an object into the middle across the view, at once.</summary>
    public static void SetSceneObjectToCenter(this ScrollView scrollView, SceneObject go)
    {
        if (go.GetComponent<Widget>() is { } widget)
        {
            scrollView.ScrollBy(
                new Vector2(scrollView.Panel.LocalRect.Center.X - RectIn(scrollView, widget.WorldCorners).Center.X, 0),
                instant: true);
        }
    }

    /// <summary>A rectangle of the world in the space of a view's content.</summary>
    internal static Rect RectIn(ScrollView scrollView, ReadOnlySpan<Vector3> corners)
    {
        var (low, high) = (scrollView.Transform.InverseTransformPoint(corners[0]),
            scrollView.Transform.InverseTransformPoint(corners[2]));
        return Rect.FromEdges(low.X, low.Y, high.X, high.Y);
    }
}
