namespace Movra.Game;

/// <summary>A panel that a button opens and that any click beside it closes.</summary>
public sealed class XPopupPanel : XUIBehaviour
{
    private SceneObject? m_popup_btn;
    private XUIEventCallback? m_on_show;
    private XUIEventCallback? m_on_close;

    /// <summary>The click that closed the popup was on its button, which would show it again.</summary>
    private bool m_not_show;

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
        if (m_not_show)
        {
            m_not_show = false;
            return;
        }
        // Its start hides it, so that has to come first.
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

    private void OnClicked(SceneObject? go)
    {
        if (go != null && (go == Object || go.IsDescendantOf(Object)))
            return;
        Close();
        m_not_show = go != null && go == m_popup_btn;
    }
}
