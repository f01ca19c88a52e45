namespace Movra.Game;

/// <summary>
/// Turns a list in a scroll view page by page: after a drag the nearest element moves to the middle, or the next one
/// when the drag was long enough.
/// </summary>
public class UICenterXListOnScrollView : Component
{
    /// <summary>How soon the pages come to rest, for finding the one that a throw would reach.</summary>
    private const float ThrowStrength = 9;
    private const float ThrowSeconds = 2;

    private ScrollView? mScrollView;
    private SceneObject? mCenteredObject;
    private XList? mXlist;

    /// <summary>Hears which element is in the middle, how many pages there are and which one it is.</summary>
    public delegate void OnCenterCallback(SceneObject? centered, int pageCount, int pageIndex);

    public float springStrength { get; set; } = 8;

    /// <summary>
    /// Units that a drag has to be long to turn the page in any case; 0 for the nearest element only.
    /// </summary>
    public float nextPageThreshold { get; set; } = 200;

    /// <summary>Runs when an element has arrived in the middle.</summary>
    [NotInTemplate]
    public Action? onFinished { get; set; }

    [NotInTemplate]
    public OnCenterCallback? onCenter { get; set; }

    /// <summary>Elements count by their middle, not by their pivot.</summary>
    public bool ignoreChildPivotOffset { get; set; } = true;

    /// <summary>Shows the page in dots.</summary>
    public XScrollViewPoint? scPointList { get; set; }

    [NotInTemplate]
    public int pageIndex { get; set; }

    [NotInTemplate]
    public int pageCount { get; set; }

    public SceneObject? centeredObject => mCenteredObject;

    public void SetListener(OnCenterCallback? cb) => onCenter = cb;

    /// <summary>Moves a page to the middle; -1 for the one that the last drag leads to.</summary>
    public void Recenter(int pageIdx = -1, bool instant = false)
    {
        if (FindView() is not { } view)
        {
            Log.Warning($"{Object.Path}: {nameof(UICenterXListOnScrollView)} needs a scroll view above it");
            Enabled = false;
            return;
        }
        if (FindList() is not { Object.ChildCount: > 0 } list)
            return;
        var momentum = view.Momentum;
        var aim = view.Panel.LocalRect.Center - Springs.Dampen(ref momentum, ThrowStrength, ThrowSeconds);
        view.StopMomentum();
        var pages = list.Object.GetSubObjects().ToList();
        pageCount = pages.Count(static page => page.ActiveInHierarchy);
        if (pageIdx != -1)
        {
            CenterPageIndex(pageIdx, instant);
            return;
        }
        if (pages.Where(static page => page.ActiveInHierarchy)
            .MinBy(page => Vector2.DistanceSquared(MiddleOf(page, view), aim))
            is not { } nearest)
            return;
        var index = pages.IndexOf(nearest);
        if (nearest == mCenteredObject)
            index = Math.Clamp(index + PagesDragged(view), 0, pages.Count - 1);
        pageIndex = index;
        CenterOn(pages[index], false);
    }

    public void CenterPageIndex(int idx, bool instant = false)
    {
        if (FindList() is not { } list || idx < 0 || idx >= list.count)
            return;
        pageIndex = idx;
        CenterOn(list[idx].Object, instant);
    }

    public void CenterNext() => CenterPageIndex(pageIndex + 1);

    public void CenterPre() => CenterPageIndex(pageIndex - 1);

    /// <summary>Moves an object to the middle of the view.</summary>
    public void CenterOn(SceneObject? target, bool instant = false)
    {
        mCenteredObject = null;
        if (target != null && FindView() is { } view)
        {
            mCenteredObject = target;
            var way = WayToMiddle(target, view);
            if (instant)
                view.ScrollBy(way, instant: true);
            else
                PanelSpring.Begin(view.Object, view.Transform.LocalPosition + new Vector3(way, 0), springStrength,
                    onFinished);
        }
        onCenter?.Invoke(mCenteredObject, pageCount, pageIndex);
        if (scPointList != null)
            scPointList.UpdatePointList(pageCount, pageIndex);
    }

    protected override void OnEnabled() => FindView();

    protected override void OnDisabled()
    {
        if (mScrollView == null)
            return;
        mScrollView.DragFinished = mScrollView.Stopped = null;
        mScrollView.StaysInBounds = true;
        mScrollView = null;
    }

    private XList? FindList() => mXlist != null ? mXlist : mXlist = Object.GetComponentInChildren<XList>();

    private ScrollView? FindView()
    {
        if (mScrollView != null || Object.GetComponentInParent<ScrollView>() is not { } view)
            return mScrollView;
        mScrollView = view;
        view.DragFinished = OnDragFinished;
        view.Stopped = OnStopped;
        // The first and last page stand in the middle too.
        view.StaysInBounds = false;
        if (view.HorizontalBar != null)
            view.HorizontalBar.DragFinished = OnDragFinished;
        if (view.VerticalBar != null)
            view.VerticalBar.DragFinished = OnDragFinished;
        return view;
    }

    private void OnDragFinished()
    {
        if (Enabled)
            Recenter();
    }

    /// <summary>The wheel leads anywhere, also beyond the last page.</summary>
    private void OnStopped()
    {
        if (mScrollView is { } view && (mCenteredObject == null || WayToMiddle(mCenteredObject, view).Length() > 1))
            Recenter();
    }

    private Vector2 WayToMiddle(SceneObject page, ScrollView view)
    {
        var way = view.Panel.LocalRect.Center - MiddleOf(page, view);
        return new Vector2(view.Horizontal ? way.X : 0, view.Vertical ? way.Y : 0);
    }

    private Vector2 MiddleOf(SceneObject page, ScrollView view)
    {
        var middle = ignoreChildPivotOffset && page.GetComponent<Widget>() is { } widget
            ? widget.LocalRect.Center
            : Vector2.Zero;
        var point = view.Transform.InverseTransformPoint(page.Transform.TransformPoint(new Vector3(middle, 0)));
        return new Vector2(point.X, point.Y);
    }

    /// <summary>1 for a long drag to the next page, -1 for one back.</summary>
    private int PagesDragged(ScrollView view)
    {
        if (nextPageThreshold <= 0)
            return 0;
        var drag = PointerEvents.Current.Touch.TotalDelta / (UIRoot.Current?.PixelsPerUnit ?? 1);
        // Pages lead to the right and down, so the next one comes when the finger goes to the left or up.
        var way = view.Horizontal ? -drag.X : drag.Y;
        return way > nextPageThreshold ? 1 : way < -nextPageThreshold ? -1 : 0;
    }
}
