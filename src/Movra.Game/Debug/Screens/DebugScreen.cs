namespace Movra.Game;

/// <summary>
/// Base class of screens for developers. They close at once if the debugging tools are switched off, because opening a
/// screen by its name doesn't check this.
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

    protected static void OpenIfDebugging(string name, JsonTree? arguments = null)
    {
        if (DebugSettings.IsOn)
            UIMgr.instance.ShowUI(name, arguments);
    }

    protected virtual void OnOpened(JsonTree arguments)
    {
    }

    /// <summary>
    /// Returns the text input of the object at a path or, if the object has none, the first one below it.
    /// </summary>
    protected TextInput FindInput(string path) => Object.Need(path).NeedInChildren<TextInput>();
}
