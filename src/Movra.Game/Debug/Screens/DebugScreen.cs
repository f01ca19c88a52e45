namespace Movra.Game;

/// <summary>
/// Base class of screens for developers. They close at once if the debugging tools are unavailable, because any screen
/// can be opened by name.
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

    /// <summary>Returns the text input on an object or, if it has none, the first one below it.</summary>
    protected TextInput Input(string path) => Object.Need(path).NeedInChildren<TextInput>();
}
