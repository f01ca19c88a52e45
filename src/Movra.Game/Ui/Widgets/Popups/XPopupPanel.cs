namespace Movra.Game;

/// <summary>A panel that opens with a button and closes with any click outside it.</summary>
public sealed class XPopupPanel : XUIBehaviour
{
    private SceneObject? m_popup_btn;
    private XUIEventCallback? m_on_show;
    private XUIEventCallback? m_on_close;

    /// <summary>
    /// Set when the click that closed the panel was on its button. It stops the same click from opening the panel
    /// again.
    /// </summary>
    private bool m_ignoresNextShow;

    public bool IsShow => Object.ActiveInHierarchy;

    public void Init(SceneObject? popup_btn, XUIEventCallback? on_show = null, XUIEventCallback? on_close = null)
    {
        (m_popup_btn, m_on_show, m_on_close) = (popup_btn, on_show, on_close);
        popup_btn.SetListener(() =>
        {
            if (IsShow)
                Close();
            else
                Show();
        });
    }

    public void Show()
    {
        if (m_ignoresNextShow)
        {
            m_ignoresNextShow = false;
            return;
        }
        // The panel hides itself when it starts, so it has to start before it is shown.
        Start();
        Object.SetActive(true);
        m_on_show?.Callback(JsonTree.Empty);
    }

    public void Close()
    {
        Object.SetActive(false);
        m_on_close?.Callback(JsonTree.Empty);
    }

    protected override void OnStart()
    {
        base.OnStart();
        Object.SetActive(false);
    }

    protected override void OnEnabled() => PointerEvents.Current.Clicked += OnClicked;

    protected override void OnDisabled()
    {
        PointerEvents.Current.Clicked -= OnClicked;
        base.OnDisabled();
    }

    private void OnClicked(SceneObject? clicked)
    {
        if (clicked != null && (clicked == Object || clicked.IsDescendantOf(Object)))
            return;
        Close();
        m_ignoresNextShow = clicked != null && clicked == m_popup_btn;
    }
}
