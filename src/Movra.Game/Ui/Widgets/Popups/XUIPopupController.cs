namespace Movra.Game;

/// <summary>
/// A button that shows and hides widgets. Each widget has a scale tween from its hidden to its full size. The player's
/// last choice is stored.
/// </summary>
public sealed class XUIPopupController : XUIBehaviour, IClickReceiver
{
    private bool m_isOpen;

    public List<XUIBehaviour> tweenTargets { get; set; } = [];

    /// <summary>
    /// Whether the button rotates too. This needs a rotation tween on the button or one of its descendants.
    /// </summary>
    public bool isRotateBaseBtn { get; set; }

    /// <summary>Whether the button reacts to clicks.</summary>
    public bool ClickSwitch { get; set; } = true;

    /// <summary>Whether widgets with a panel of their own come to the front when they are shown.</summary>
    public bool isAutoAdjustDepth { get; set; } = true;

    /// <summary>Called with "show", true or false, whenever the widgets are shown or hidden.</summary>
    [NotInTemplate]
    public XUIEventCallback? switchCb { get; set; }

    /// <summary>The player's last choice, "show" or "hide"; empty before the first click.</summary>
    public string userSetting => PreferenceStore.Current.GetString(PreferenceKey);

    private string PreferenceKey => UIMgr.GetSceneObjectPath(Transform);

    public void Show(bool directly)
    {
        SetOpen(true);
        foreach (var target in tweenTargets)
        {
            if (GetScaleTween(target) is not { } tween)
                continue;
            tween.ClearFinishedCallbacks();
            if (directly)
            {
                SetScaleWithoutTween(tween, tween.To);
                continue;
            }
            if (CanChangeDepth(target))
                UIMgr.instance.BringFront(target);
            tween.PlayForward();
        }
        switchCb?.Callback(JsonTree.Create("show", true));
    }

    /// <param name="cb">Called for each widget when it has been hidden, but not if <c>directly</c> is true.</param>
    public void Hide(UIEventCallback? cb, bool directly)
    {
        SetOpen(false);
        foreach (var target in tweenTargets)
        {
            if (GetScaleTween(target) is not { } tween)
                continue;
            if (directly)
            {
                tween.ClearFinishedCallbacks();
                SetScaleWithoutTween(tween, tween.From);
                continue;
            }
            tween.SetFinishedCallback(() =>
            {
                tween.ClearFinishedCallbacks();
                if (CanChangeDepth(target))
                    UIMgr.instance.BringBack(target);
                cb?.Invoke(JsonTree.Empty);
            });
            tween.PlayReverse();
        }
        switchCb?.Callback(JsonTree.Create("show", false));
    }

    protected override void OnStart()
    {
        base.OnStart();
        foreach (var target in tweenTargets)
            target.initDepth = target.Object.GetComponent<Panel>()?.Depth ?? 0;
    }

    void IClickReceiver.OnClick()
    {
        if (!ClickSwitch)
            return;
        PreferenceStore.Current.SetString(PreferenceKey, m_isOpen ? "hide" : "show");
        if (m_isOpen)
            Hide(null, true);
        else
            Show(true);
    }

    private void SetOpen(bool isOpen)
    {
        m_isOpen = isOpen;
        if (!isRotateBaseBtn || Object.GetComponentInChildren<RotationTween>() is not { } rotation)
            return;
        if (isOpen)
            rotation.PlayForward();
        else
            rotation.PlayReverse();
    }

    /// <summary>
    /// Returns whether a widget can be moved to the front and back. Only a widget with its own panel can, because
    /// otherwise the whole screen would move.
    /// </summary>
    private bool CanChangeDepth(XUIBehaviour target) =>
        isAutoAdjustDepth && target.Object.GetComponent<Panel>() != null;

    private static ScaleTween? GetScaleTween(XUIBehaviour target) => target.Object.GetComponent<ScaleTween>();

    private static void SetScaleWithoutTween(ScaleTween tween, Vector3 scale)
    {
        tween.Enabled = false;
        tween.Progress = scale == tween.To ? 1 : 0;
        tween.Object.SetScale(scale);
    }
}
