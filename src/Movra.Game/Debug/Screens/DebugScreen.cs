namespace Movra.Game;

/// <summary>
/// Base class of screens for developers. Such a screen closes at once if the debugging tools are unavailable, because
/// it can be opened by name without a check.
/// </summary>
public abstract class DebugScreen : XUI
{
    protected DebugScreen() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    public sealed override void OnShow(XEvent e)
    {
        base.OnShow(e);
        if (DebugSettings.IsOn)
            OnOpened(e.ps);
        else
            CloseUI();
    }

    protected static void OpenIfDebugging(string name, JsonTree? ps = null)
    {
        if (DebugSettings.IsOn)
            UIMgr.instance.ShowUI(name, ps);
    }

    protected virtual void OnOpened(JsonTree ps)
    {
    }

    /// <summary>
    /// Returns the text input of the object at a path or, if the object has none, the first one below it.
    /// </summary>
    protected TextInput Input(string path) => Object.Need(path).NeedInChildren<TextInput>();
}
