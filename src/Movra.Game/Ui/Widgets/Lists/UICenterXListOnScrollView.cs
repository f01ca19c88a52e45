namespace Movra.Game;

/// <summary>
/// Scrolls a list in a scroll view page by page. After a drag, the nearest element moves to the centre of the view. If
/// the nearest element is still the current one, a long drag moves to the next or previous element.
/// </summary>
public class UICenterXListOnScrollView : Component
{
    /// <summary>
    /// The damping of a drag's momentum, for predicting on which page the drag would end.
    /// </summary>
    private const float MomentumDamping = 9;
    private const float MomentumSeconds = 2;

    private ScrollView? mScrollView;
    private SceneObject? mCenteredObject;
    private XList? mXlist;

    /// <summary>Called with the centred element, the number of pages and the index of the current page.</summary>
    public delegate void OnCenterCallback(SceneObject? centered, int pageCount, int pageIndex);

    public float springStrength { get; set; } = 8;

    /// <summary>
    /// A drag longer than this number of units always turns the page. With 0, the nearest element is centred.
    /// </summary>
    public float nextPageThreshold { get; set; } = 200;

    /// <summary>Called when an element has slid to the centre.</summary>
    [NotInTemplate]
    public Action? onFinished { get; set; }

    [NotInTemplate]
    public OnCenterCallback? onCenter { get; set; }

    /// <summary>Whether the centre of an element, instead of its pivot, is moved to the centre of the view.</summary>
    public bool ignoreChildPivotOffset { get; set; } = true;

    /// <summary>The dots that show the current page.</summary>
    public XScrollViewPoint? scPointList { get; set; }

    [NotInTemplate]
    public int pageIndex { get; set; }

    [NotInTemplate]
    public int pageCount { get; set; }

    public SceneObject? centeredObject => mCenteredObject;

    public void SetListener(OnCenterCallback? cb) => onCenter = cb;

    /// <summary>
    /// Centres the page with the given index. With -1, centres the page to which the last drag leads.
    /// </summary>
    public void Recenter(int pageToCenter = -1, bool instant = false)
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
        var predictedCenter =
            view.Panel.LocalRect.Center - Springs.Dampen(ref momentum, MomentumDamping, MomentumSeconds);
        view.StopMomentum();
        var pages = list.Object.GetSubObjects().ToList();
        pageCount = pages.Count(static page => page.ActiveInHierarchy);
        if (pageToCenter != -1)
        {
            CenterPageIndex(pageToCenter, instant);
            return;
        }
        if (pages.Where(static page => page.ActiveInHierarchy)
            .MinBy(page => Vector2.DistanceSquared(GetCenter(page, view), predictedCenter))
            is not { } nearest)
            return;
        var index = pages.IndexOf(nearest);
        if (nearest == mCenteredObject)
            index = Math.Clamp(index + GetPageStep(view), 0, pages.Count - 1);
        pageIndex = index;
        CenterOn(pages[index], false);
    }

    public void CenterPageIndex(int index, bool instant = false)
    {
        if (FindList() is not { } list || index < 0 || index >= list.count)
            return;
        pageIndex = index;
        CenterOn(list[index].Object, instant);
    }

    public void CenterNext() => CenterPageIndex(pageIndex + 1);

    public void CenterPre() => CenterPageIndex(pageIndex - 1);

    /// <summary>Scrolls an object to the centre of the view.</summary>
    public void CenterOn(SceneObject? target, bool instant = false)
    {
        mCenteredObject = null;
        if (target != null && FindView() is { } view)
        {
            mCenteredObject = target;
            var offset = GetOffsetToCenter(target, view);
            if (instant)
                view.ScrollBy(offset, instant: true);
            else
                PanelSpring.Begin(view.Object, view.Transform.LocalPosition + new Vector3(offset, 0), springStrength,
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
        // Allows the first and the last page to reach the centre.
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

    /// <summary>
    /// Centres a page again if the view has stopped elsewhere. After a turn of the mouse wheel, the view can stop
    /// between pages or beyond the last one.
    /// </summary>
    private void OnStopped()
    {
        if (mScrollView is { } view
            && (mCenteredObject == null || GetOffsetToCenter(mCenteredObject, view).Length() > 1))
            Recenter();
    }

    private Vector2 GetOffsetToCenter(SceneObject page, ScrollView view)
    {
        var offset = view.Panel.LocalRect.Center - GetCenter(page, view);
        return new Vector2(view.Horizontal ? offset.X : 0, view.Vertical ? offset.Y : 0);
    }

    private Vector2 GetCenter(SceneObject page, ScrollView view)
    {
        var localCenter = ignoreChildPivotOffset && page.GetComponent<Widget>() is { } widget
            ? widget.LocalRect.Center
            : Vector2.Zero;
        var point = view.Transform.InverseTransformPoint(page.Transform.TransformPoint(new Vector3(localCenter, 0)));
        return new Vector2(point.X, point.Y);
    }

    /// <summary>
    /// Returns 1 if a long drag leads to the next page, -1 if it leads to the previous page, otherwise 0.
    /// </summary>
    private int GetPageStep(ScrollView view)
    {
        if (nextPageThreshold <= 0)
            return 0;
        var drag = PointerEvents.Current.Pointer.TotalDelta / (UIRoot.Current?.PixelsPerUnit ?? 1);
        // The next page is on the right or below, so the finger moves to the left or up to reach it.
        var distance = view.Horizontal ? -drag.X : drag.Y;
        return distance > nextPageThreshold ? 1 : distance < -nextPageThreshold ? -1 : 0;
    }
}
