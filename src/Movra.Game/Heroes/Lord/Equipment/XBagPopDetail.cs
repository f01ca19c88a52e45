namespace Movra.Game;

/// <summary>
/// A detail panel that opens below a box of a grid. It closes on a click outside or when the grid is dragged.
/// </summary>
public sealed class XBagPopDetail : XUIBehaviour
{
    private const int Gap = 10;

    private ScrollView? m_scrollView;

    /// <summary>
    /// Whether the last click was on the selected box again. That click closes the panel, so the box's own handler must
    /// not reopen it.
    /// </summary>
    private bool m_not_show;

    public void Init(ScrollView? scrollView)
    {
        CloseEquipDetail();
        m_scrollView = scrollView;
    }

    /// <param name="callback">Fills the panel with content.</param>
    public void PopEquipDetail(SceneObject target, StdCallbackFunc? callback)
    {
        if (m_not_show)
        {
            m_not_show = false;
            return;
        }
        Object.SetActive(true);
        callback?.Invoke();
        var box = WidgetTree.Bounds(target, Object);
        var frame = Object.Need<Panel>().LocalRect;
        xWidget<Widget>("Container").Top = (int)(frame.Top - box.Y) + Gap;
        xWidget<Widget>("TopArrow").Center = (int)(box.Center.X - frame.Center.X);
    }

    public void CloseEquipDetail() => Object.SetActive(false);

    protected override void OnEnabled()
    {
        base.OnEnabled();
        PointerEvents.Current.Clicked += OnAnyClick;
        if (m_scrollView != null)
            m_scrollView.DragStarted += CloseEquipDetail;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        PointerEvents.Current.Clicked -= OnAnyClick;
        if (m_scrollView != null)
            m_scrollView.DragStarted -= CloseEquipDetail;
    }

    private void OnAnyClick(SceneObject? clicked)
    {
        if (clicked != null && clicked.GetComponentInParent<Panel>()?.Object == Object)
            return;
        m_not_show = clicked != null && clicked == XZubViewBox.s_current?.Object;
        CloseEquipDetail();
    }
}
