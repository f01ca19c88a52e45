namespace Movra.Game;

/// <summary>
/// Base class of the screens. A screen is the component on the root object of a template directly in "UI". Set the kind
/// of screen in the constructor, look up children in <see cref="XUIBehaviour.OnStart"/> and read the arguments in <see
/// cref="OnShow"/>.
/// </summary>
public abstract partial class XUI : XUIBehaviour, IPointerBarrier
{
    /// <summary>
    /// The tag of dialog frames. Dialogs always have the dark shade behind them, whatever their modal type.
    /// </summary>
    private const string DialogTag = "Dialog";

    private SceneObject? m_topFrame;
    private StdCallbackFunc? m_startCallback;
    private bool m_hasStarted;

    public enum UI_TYPE
    {
        POP = 0,

        /// <summary>Hides all other screens when it opens, except those of type <see cref="LoadingUI"/>.</summary>
        FULL_SCREEN = 1,

        /// <summary>
        /// For popups and notices in front of other screens. The back key closes popups of this type first.
        /// </summary>
        TOP = 2,
        LoadingUI = 3,
    }

    /// <summary>
    /// How a screen covers what is behind it. All values except <see cref="NONE"/> also block clicks there.
    /// </summary>
    public enum MODAL_TYPE
    {
        NONE = 0,
        MODAL = 1,
        MODAL_WITH_DARK = 2,
        MODAL_WITH_BLUR = 3,
    }

    /// <summary>The animation with which a screen opens and closes.</summary>
    public enum ANIMATION_MODE
    {
        NONE = 0,
        SCALE = 1,
        ALPHA = 2,
    }

    public UI_TYPE uiType { get; protected set; }

    public MODAL_TYPE modal { get; protected set; }

    public ANIMATION_MODE animationMode { get; protected set; }

    /// <summary>The group to which the screen belongs. Opening a screen hides the other screens of its group.</summary>
    public string mutexGroup { get; set; } = "";

    /// <summary>Whether the screen is recorded in the history of screens.</summary>
    public bool isNeedGoBack { get; protected set; }

    /// <summary>
    /// Whether going back to the screen calls <see cref="OnRestore"/> instead of <see cref="OnShow"/>.
    /// </summary>
    public bool isSupportRestore { get; set; }

    /// <summary>Whether the screen is a notice that closes by itself. The back key doesn't close it.</summary>
    public bool isNotice { get; protected set; }

    /// <summary>Whether the screen comes to the front each time it is shown.</summary>
    public bool m_autoBringFront { get; set; } = true;

    /// <summary>Whether clicks beside the screen's buttons reach what is behind the screen.</summary>
    public bool m_clickThrough { get; set; }

    /// <summary>
    /// Whether the screen starts as soon as it is opened, not in the next frame. Until a screen has started, it isn't
    /// notified when it is closed, and if it is shown several times, it only receives the last arguments.
    /// </summary>
    public bool startsAtOnce { get; protected set; }

    /// <summary>The arguments with which the screen was last shown.</summary>
    [NotInTemplate]
    public JsonTree? viewData { get; set; }

    /// <summary>How often the screen was closed. Hiding it for a while doesn't count.</summary>
    internal int TimesClosed { get; set; }

    public bool isFullScreenType => uiType == UI_TYPE.FULL_SCREEN;

    public string uiName => this == null ? "" : Object.Name;

    public int depth => Object.GetComponentInParent<Panel>()?.Depth ?? 0;

    /// <summary>The child that contains everything except the shade.</summary>
    public SceneObject? topFrame =>
        m_topFrame != null ? m_topFrame : m_topFrame = Object.FindSubObject("UI") ?? Object.FindSubObject("ui");

    /// <summary>Whether the screen has started. Before that, <see cref="OnShow"/> isn't called.</summary>
    public bool IsInitOver() => m_hasStarted;

    public bool IsActive() => Object.ActiveInHierarchy;

    /// <summary>Sets a callback that runs once, at the end of the start. A later call replaces it.</summary>
    public void SetStartCallback(StdCallbackFunc? callback) => m_startCallback = callback;

    public void MoveTo(Vector3 position) => topFrame?.SetPosition(position);

    [Callable]
    public virtual void CloseUI()
    {
        if (this != null)
            UIMgr.instance.CloseUI(uiName);
    }

    /// <summary>
    /// Called when the back key is pressed and this is the screen to close. Clicks the "Close" button. If that isn't
    /// possible, closes the screen, unless it is an overlay.
    /// </summary>
    public virtual void OnEscape()
    {
        if (m_hasStarted && FindWidget<Button>("Close") is { Enabled: true, Object.ActiveInHierarchy: true } close)
            PointerEvents.Current.ClickOn(close.Object);
        else if (!UIMgr.IsOverlay(uiName))
            CloseUI();
    }

    /// <summary>Called when the player clicks beside the frame of a modal screen.</summary>
    public virtual void OnClickScreen()
    {
    }

    /// <summary>Called when the window's size has changed.</summary>
    public virtual void ScreenSizeChanged() => ApplyModal();

    /// <summary>Shows or hides the shade behind the screen.</summary>
    protected void SetShade(bool isModal, bool isDark)
    {
        if (isModal)
            XScreenModalShade.Show(Object, isDark, OnClickScreen);
        else
            XScreenModalShade.Hide(Object);
    }

    // Drags that begin on a widget of a main screen also move the scene. Drags that begin on a dialog or its shade
    // don't.
    bool IPointerBarrier.IsBarrier => !UIMgr.IsMainScreenOrOverlay(Object.Name);

    private void ApplyModal()
    {
        var isDark = modal == MODAL_TYPE.MODAL_WITH_DARK || (topFrame != null && topFrame.Tag == DialogTag);
        SetShade(isDark || modal != MODAL_TYPE.NONE, isDark);
        if (modal == MODAL_TYPE.MODAL_WITH_BLUR)
            GlobalManager.cameraController.StartBlur();
    }
}
