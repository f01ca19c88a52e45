namespace Movra.Game;

/// <summary>Base of the screens.</summary>
public abstract partial class XUI : XUIBehaviour
{
    public MODAL_TYPE modal { get; protected set; }

    public UI_TYPE uiType { get; protected set; }

    public ANIMATION_MODE animationMode { get; protected set; }

    /// <summary>Records the screen in the history of screens.</summary>
    public bool isNeedGoBack { get; protected set; }

    /// <summary>The arguments of the last showing.</summary>
    [NotInTemplate]
    public JsonTree? viewData { get; set; }

    public string uiName => Object.Name;

    /// <summary>Each time the screen is shown.</summary>
    public virtual void OnShow(XEvent e) => viewData = e.ps;

    /// <summary>Each time the screen is hidden.</summary>
    public virtual void OnClose(XEvent e)
    {
    }

    public virtual void CloseUI() => UIMgr.instance.CloseUI(uiName);

    public enum UI_TYPE
    {
        POP = 0,
        FULL_SCREEN = 1,
        TOP = 2,
        LoadingUI = 3,
    }

    public enum MODAL_TYPE
    {
        NONE = 0,
        MODAL = 1,
        MODAL_WITH_DARK = 2,
        MODAL_WITH_BLUR = 3,
    }

    public enum ANIMATION_MODE
    {
        NONE = 0,
        SCALE = 1,
        ALPHA = 2,
    }
}
