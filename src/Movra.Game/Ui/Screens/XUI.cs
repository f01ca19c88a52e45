namespace Movra.Game;

/// <summary>
/// Base of the screens: the one component on the top object of a template directly in "UI". Set what kind of screen it
/// is in the constructor, look up children in <see cref="XUIBehaviour.OnStart"/>, read the arguments in <see cref="OnShow"/>.
/// </summary>
public abstract partial class XUI : XUIBehaviour, IPointerBarrier
{
    /// <summary>On the frame of a dialog: all of them stand on the dark shade, whatever their modal type.</summary>
    private const string DialogTag = "Dialog";

    private SceneObject? m_topFrame;
    private StdCallbackFunc? m_startCallback;
    private bool m_initOver;

    public enum UI_TYPE
    {
        POP = 0,

        /// <summary>Hides all others when it opens, but for those of type <see cref="LoadingUI"/>.</summary>
        FULL_SCREEN = 1,

        /// <summary>Lies over the screens that are raised to the front.</summary>
        TOP = 2,
        LoadingUI = 3,
    }

    /// <summary>The shade between a screen and what lies behind it.</summary>
    public enum MODAL_TYPE
    {
        NONE = 0,
        MODAL = 1,
        MODAL_WITH_DARK = 2,
        MODAL_WITH_BLUR = 3,
    }

    /// <summary>How a screen comes and goes.</summary>
    public enum ANIMATION_MODE
    {
        NONE = 0,
        SCALE = 1,
        ALPHA = 2,
    }

    public UI_TYPE uiType { get; protected set; }

    public MODAL_TYPE modal { get; protected set; }

    public ANIMATION_MODE animationMode { get; protected set; }

    /// <summary>Screens of one group give way to each other.</summary>
    public string mutexGroup { get; set; } = "";

    /// <summary>Records the screen in the history of screens.</summary>
    public bool isNeedGoBack { get; protected set; }

    /// <summary>Going back calls <see cref="OnRestore"/> instead of <see cref="OnShow"/>.</summary>
    public bool isSupportRestore { get; set; }

    /// <summary>Tells something and goes by itself; the back key is for what lies below.</summary>
    public bool isNotice { get; protected set; }

    /// <summary>Comes to the front each time it is shown.</summary>
    public bool m_autoBringFront { get; set; } = true;

    /// <summary>Clicks beside the frame's buttons reach what lies behind.</summary>
    public bool m_clickThrough { get; set; }

    /// <summary>
    /// Starts within its first opening instead of with the next frame. For screens that must not miss a showing or a
    /// closing: until its start a screen hears only of its last arguments, and nothing when it is closed.
    /// </summary>
    public bool startsAtOnce { get; protected set; }

    /// <summary>The arguments of the last showing.</summary>
    [NotInTemplate]
    public JsonTree? viewData { get; set; }

    /// <summary>How often it was closed, which hiding it for a while is not.</summary>
    internal int TimesClosed { get; set; }

    public bool isFullScreenType => uiType == UI_TYPE.FULL_SCREEN;

    public string uiName => this == null ? "" : Object.Name;

    public int depth => Object.GetComponentInParent<Panel>()?.Depth ?? 0;

    /// <summary>The child that holds all but the shade.</summary>
    public SceneObject? topFrame =>
        m_topFrame != null ? m_topFrame : m_topFrame = Object.FindSubObject("UI") ?? Object.FindSubObject("ui");

    /// <summary>True once the screen has started; it hears of its showing only from then on.</summary>
    public bool IsInitOver() => m_initOver;

    public bool IsActive() => Object.ActiveInHierarchy;

    /// <summary>Runs once at the end of the start; a later call takes the place of an earlier one.</summary>
    public void SetStartCallback(StdCallbackFunc? callback) => m_startCallback = callback;

    public void MoveTo(Vector3 position) => topFrame?.SetPosition(position);

    [Callable]
    public virtual void CloseUI()
    {
        if (this != null)
            UIMgr.instance.CloseUI(uiName);
    }

    /// <summary>
    /// The back key was pressed while this is the current screen: it does whatever "Close" does here.
    /// </summary>
    public virtual void OnEscape()
    {
        if (m_initOver && FindWidget<Button>("Close") is { Enabled: true, Object.ActiveInHierarchy: true } close)
            PointerEvents.Current.ClickOn(close.Object);
        else if (!UIMgr.IsOverlay(uiName))
            CloseUI();
    }

    /// <summary>A click beside the frame of a modal screen.</summary>
    public virtual void OnClickScreen()
    {
    }

    /// <summary>The window has another size.</summary>
    public virtual void ScreenSizeChanged() => ApplyModal();

    /// <summary>Shows or hides the shade.</summary>
    protected void SetModeBoxCollider(bool isModal, bool isDark)
    {
        if (isModal)
            XScreenModalShade.Show(Object, isDark, OnClickScreen);
        else
            XScreenModalShade.Hide(Object);
    }

    // The scene follows drags that begin on a main view's signs and buttons, never those on a dialog or its shade.
    bool IPointerBarrier.IsBarrier => !UIMgr.IsBackground(Object.Name);

    private void ApplyModal()
    {
        var isDark = modal == MODAL_TYPE.MODAL_WITH_DARK || (topFrame != null && topFrame.Tag == DialogTag);
        SetModeBoxCollider(isDark || modal != MODAL_TYPE.NONE, isDark);
        if (modal == MODAL_TYPE.MODAL_WITH_BLUR)
            GlobalManager.cameraController.StartBlur();
    }
}
