using System.Numerics;

namespace Movra.Engine.Widgets;

public sealed partial class ScrollView
{
    /// <summary>
    /// How much smaller the content may become without springing back into view. A few units are only the frame of a
    /// selected box or a badge that has disappeared from the edge.
    /// </summary>
    private const float ShrinkTolerance = 10;

    private Rect _lastContent;

    /// <summary>
    /// The rectangle around the content, in the panel's space. It includes the gap before the content and, for
    /// symmetry, a gap of up to 40 units after it.
    /// </summary>
    public Rect ContentBounds
    {
        get
        {
            Panel.UpdateLayout();
            var frame = Panel.ContentRect;
            var bounds = Rect.FromEdges(frame.X, frame.Top, frame.X, frame.Top);
            var isEmpty = true;
            foreach (var child in Object.ChildSpan)
            {
                if (!child.ActiveSelf || child.IsBeingDestroyed)
                    continue;
                var r = WidgetTree.GetBounds(child, Object);
                if (r.Width <= 0 && r.Height <= 0)
                    continue;
                bounds = isEmpty ? r : bounds.Union(r);
                isEmpty = false;
            }
            if (isEmpty)
                return bounds;
            var (left, top) = (Math.Max(0, bounds.X - frame.X), Math.Max(0, frame.Top - bounds.Top));
            return Rect.FromEdges(bounds.X - left, bounds.Y - Math.Min(top, 40), bounds.Right + Math.Min(left, 40),
                bounds.Top + top);
        }
    }

    /// <summary>
    /// Whether the content is larger than the visible area in a direction in which it can be scrolled.
    /// </summary>
    public bool NeedsScrolling
    {
        get
        {
            var (content, view) = (ContentBounds, Panel.ViewSize);
            return (Horizontal && content.Width > view.X + 0.5f) || (Vertical && content.Height > view.Y + 0.5f);
        }
    }

    /// <summary>
    /// Whether the content has been scrolled beyond one of its ends; always false without <see cref="StaysInBounds"/>.
    /// </summary>
    public bool IsOutOfBounds => FindOverscroll() != Vector2.Zero;

    /// <summary>The height of the content below the visible area, in units.</summary>
    public float HiddenBelow => Math.Max(0, Panel.LocalRect.Y - ContentBounds.Y);

    /// <summary>Scrolls to the start of the content at once.</summary>
    public void ResetPosition() => ScrollTo(0, 0, instant: true);

    /// <summary>
    /// Scrolls to a position in the content: x from 0 at the left end to 1 at the right, y from 0 at the top to 1 at
    /// the bottom.
    /// </summary>
    public void ScrollTo(float x, float y, bool instant = false)
    {
        // Updates the layout first, because the height of a panel with a maximum height depends on its content.
        if (Panel.MaxHeight > 0)
            WidgetLayout.Current.Update();
        var (content, view) = (ContentBounds, Panel.LocalRect);
        var left = content.X + Math.Max(0, content.Width - view.Width) * Math.Clamp(x, 0, 1);
        var top = content.Top - Math.Max(0, content.Height - view.Height) * Math.Clamp(y, 0, 1);
        ScrollBy(new Vector2(view.X - left, view.Top - top), instant);
    }

    /// <summary>Scrolls just far enough to bring an object into view.</summary>
    public void Show(SceneObject target, bool instant = false) =>
        ScrollIntoView(WidgetTree.GetBounds(target, Object), instant);

    /// <summary>Scrolls just far enough to bring a rectangle of the panel's space into view.</summary>
    public void ScrollIntoView(in Rect rect, bool instant = false)
    {
        var view = Panel.LocalRect;
        var delta = new Vector2(
            rect.X < view.X ? view.X - rect.X : rect.Right > view.Right ? view.Right - rect.Right : 0,
            rect.Top > view.Top ? view.Top - rect.Top : rect.Y < view.Y ? view.Y - rect.Y : 0);
        ScrollBy(delta, instant);
    }

    /// <summary>
    /// Scrolls by a distance in units. Directions in which the content can't be scrolled are ignored.
    /// </summary>
    public void ScrollBy(Vector2 units, bool instant = false) => ScrollContent(RestrictToAxes(units), instant);

    /// <summary>Scrolls the content back if it has been moved beyond one of its ends.</summary>
    public void RestrictWithinBounds(bool instant = false) => ScrollContent(FindOverscroll(), instant);

    private void ScrollContent(Vector2 delta, bool instant)
    {
        StopMomentum();
        if (delta == Vector2.Zero)
            return;
        if (instant)
        {
            Object.GetComponent<PanelSpring>()?.Stop();
            MoveContent(delta);
        }
        else
            PanelSpring.Begin(Object, Transform.LocalPosition + new Vector3(delta, 0));
    }

    /// <summary>
    /// Returns the movement that brings the content back if it has been scrolled beyond one of its ends; otherwise
    /// zero.
    /// </summary>
    private Vector2 FindOverscroll()
    {
        if (!StaysInBounds)
            return Vector2.Zero;
        var (content, view) = (ContentBounds, Panel.LocalRect);
        return RestrictToAxes(new Vector2(
            content.Width <= view.Width || content.X > view.X
                ? view.X - content.X
                : Math.Max(0, view.Right - content.Right),
            content.Height <= view.Height || content.Top < view.Top
                ? view.Top - content.Top
                : Math.Min(0, view.Y - content.Y)));
    }

    /// <summary>
    /// Updates the scroll bars if the content's size has changed. If the content has clearly shrunk, also lets it spring
    /// back into view.
    /// </summary>
    private void UpdateContentSize()
    {
        var content = ContentBounds;
        if (content == _lastContent)
            return;
        var shrinkage = RestrictToAxes(
            new Vector2(_lastContent.Width - content.Width, _lastContent.Height - content.Height));
        _lastContent = content;
        UpdateBars();
        _isMoving |= Math.Max(shrinkage.X, shrinkage.Y) > ShrinkTolerance;
    }

    private void UpdateBars()
    {
        HorizontalBar?.Refresh();
        VerticalBar?.Refresh();
    }
}
