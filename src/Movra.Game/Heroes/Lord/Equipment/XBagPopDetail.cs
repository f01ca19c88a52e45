namespace Movra.Game;

/// <summary>
/// A detail panel that opens below a box of a grid, or above it if there is no room below. It closes on a click outside
/// or when the player scrolls the grid.
/// </summary>
public sealed class XBagPopDetail : XUIBehaviour
{
    private const int Gap = 10;

    private ScrollView? m_scrollView;

    /// <summary>
    /// Whether to ignore the next call of <see cref="PopEquipDetail"/>. Set when a click on the selected box closes the
    /// panel, because the box's own handler would open it again.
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
        var targetBounds = WidgetTree.GetBounds(target, Object);
        var panelRect = Object.Need<Panel>().LocalRect;
        var (container, arrow) = (xWidget<Widget>("Container"), xWidget<Widget>("TopArrow"));
        var (above, below) = ((int)(panelRect.Top - targetBounds.Top) - Gap - container.Height,
            (int)(panelRect.Top - targetBounds.Y) + Gap);
        var isBelow = below + container.Height <= panelRect.Height || above < 0;
        container.Top = isBelow ? below : above;
        arrow.Object.SetActive(isBelow);
        arrow.Center = (int)(targetBounds.Center.X - panelRect.Center.X);
    }

    /// <summary>
    /// Closes the panel. Also scrolls the grid back if it was moved beyond its end to make room for the panel.
    /// </summary>
    public void CloseEquipDetail()
    {
        if (!Object.ActiveSelf)
            return;
        Hide();
        if (m_scrollView != null)
            m_scrollView.RestrictWithinBounds(instant: true);
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        PointerEvents.Current.Clicked += OnAnyClick;
        if (m_scrollView == null)
            return;
        m_scrollView.DragStarted += Hide;
        m_scrollView.WheelTurned += Hide;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        PointerEvents.Current.Clicked -= OnAnyClick;
        if (m_scrollView == null)
            return;
        m_scrollView.DragStarted -= Hide;
        m_scrollView.WheelTurned -= Hide;
    }

    // Closes the panel without scrolling the grid back, which would interrupt the player's own scrolling.
    private void Hide() => Object.SetActive(false);

    private void OnAnyClick(SceneObject? clicked)
    {
        if (clicked != null && clicked.GetComponentInParent<Panel>()?.Object == Object)
            return;
        m_not_show = clicked != null && clicked == XZubViewBox.s_current?.Object;
        CloseEquipDetail();
    }
}
