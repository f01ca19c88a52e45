namespace Movra.Game;

/// <summary>
/// A button that folds widgets away and out again. Each has a scale tween, from its folded size to its full one. What
/// the player chose by a click is remembered.
/// </summary>
public sealed class XUIPopupController : XUIBehaviour, IClickReceiver
{
    private bool m_popup;

    public List<XUIBehaviour> tweenTargets { get; set; } = [];

    /// <summary>The button turns too, by the rotation tween on it or below it.</summary>
    public bool isRotateBaseBtn { get; set; }

    /// <summary>Off while clicks do nothing.</summary>
    public bool ClickSwitch { get; set; } = true;

    /// <summary>What unfolds comes to the front, if it has a panel of its own.</summary>
    public bool isAutoAdjustDepth { get; set; } = true;

    /// <summary>Hears "show" with each switch.</summary>
    [NotInTemplate]
    public XUIEventCallback? switchCb { get; set; }

    /// <summary>"show" or "hide", as the player left it; empty before the first click.</summary>
    public string userSetting => PreferenceStore.Current.GetString(PreferenceKey);

    private string PreferenceKey => UIMgr.GetSceneObjectPath(Transform);

    public void Show(bool directly)
    {
        Switch(true);
        foreach (var target in tweenTargets)
        {
            if (TweenOf(target) is not { } tween)
                continue;
            tween.ClearFinished();
            if (directly)
            {
                Jump(tween, tween.To);
                continue;
            }
            if (HasDepth(target))
                UIMgr.instance.BringFront(target);
            tween.PlayForward();
        }
        switchCb?.Callback(JsonTree.Create("show", true));
    }

    /// <param name="cb">Runs for each widget that has folded away; not when that happens at once.</param>
    public void Hide(UIEventCallback? cb, bool directly)
    {
        Switch(false);
        foreach (var target in tweenTargets)
        {
            if (TweenOf(target) is not { } tween)
                continue;
            if (directly)
            {
                tween.ClearFinished();
                Jump(tween, tween.From);
                continue;
            }
            tween.SetFinished(() =>
            {
                tween.ClearFinished();
                if (HasDepth(target))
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
        PreferenceStore.Current.SetString(PreferenceKey, m_popup ? "hide" : "show");
        if (m_popup)
            Hide(null, true);
        else
            Show(true);
    }

    private void Switch(bool popup)
    {
        m_popup = popup;
        if (!isRotateBaseBtn || Object.GetComponentInChildren<RotationTween>() is not { } turn)
            return;
        if (popup)
            turn.PlayForward();
        else
            turn.PlayReverse();
    }

    /// <summary>Without a panel of its own the whole screen would move.</summary>
    private bool HasDepth(XUIBehaviour target) => isAutoAdjustDepth && target.Object.GetComponent<Panel>() != null;

    private static ScaleTween? TweenOf(XUIBehaviour target) => target.Object.GetComponent<ScaleTween>();

    private static void Jump(ScaleTween tween, Vector3 scale)
    {
        tween.Enabled = false;
        tween.Factor = scale == tween.To ? 1 : 0;
        tween.Object.SetScale(scale);
    }
}
