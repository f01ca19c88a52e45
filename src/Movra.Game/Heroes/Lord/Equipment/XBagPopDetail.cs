namespace Movra.Game;

/// <summary>A panel that opens below a box of a grid. A click beside it, or dragging the grid, closes it.</summary>
public sealed class XBagPopDetail : XUIBehaviour
{
    private const int Gap = 10;

    private ScrollView? m_scrollView;

    /// <summary>
    /// The chosen box was clicked again: that closes the panel, and its own handler mustn't open it again.
    /// </summary>
    private bool m_not_show;

    public void Init(ScrollView? scrollView)
    {
        CloseEquipDetail();
        m_scrollView = scrollView;
    }

    /// <param name="callback">Fills the panel.</param>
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
