namespace Movra.Game;

/// <summary>Shows a "Copy" button below an object or a position. A click anywhere else closes it.</summary>
public class UICopyContent : XUI
{
    private const float OffsetBelowPoint = 70;
    private const float OffsetBelowWidget = 0.1f;

    private UIEventCallback? m_callback;

    public UICopyContent() => modal = MODAL_TYPE.NONE;

    /// <param name="x">The horizontal position. <paramref name="x"/> and <paramref name="y"/> are only used if
    /// <paramref name="pos_object"/> is null or has no widget.</param>
    /// <param name="onCopy">Called when the button is pressed; copies the content.</param>
    public static void Show(float x, float y, UIEventCallback? onCopy, SceneObject? pos_object) =>
        UIMgr.instance.ShowUI("CopyContentUI",
            JsonTree.Create("x", x, "y", y, "callback", onCopy, "pos_object", pos_object));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        m_callback = e.ps.GetUIEventCallback("callback");
        var container = xSubObject("ContaineBtnCopy");
        var transform = container.Transform;
        var target = e.ps.GetSceneObject("pos_object");
        if (target != null && target.GetComponent<Widget>() is { } widget)
        {
            var corners = widget.WorldCorners;
            transform.Position = (corners[0] + corners[3]) / 2 - new Vector3(0, OffsetBelowWidget, 0);
        }
        else
        {
            transform.LocalPosition = new Vector3(e.ps.GetFloat("x"), e.ps.GetFloat("y") - OffsetBelowPoint,
                transform.LocalPosition.Z);
        }
        // Moves the button into the window, because the pressed object may be at the window's edge or partly outside.
        UIMgr.EnsureUIInDesktop(container);
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        m_callback = null;
    }

    protected override void OnStart()
    {
        base.OnStart();
        Object.Need("ui").SetListener(CloseUI);
        xButton("btnCopy").SetListener(() =>
        {
            m_callback?.Invoke(JsonTree.Empty);
            CloseUI();
        });
    }
}
