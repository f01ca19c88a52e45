namespace Movra.Game;

/// <summary>A screen for developers. Whoever calls it by its name without the debug setting sees nothing.</summary>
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

    /// <summary>The input on an object, or the first below it.</summary>
    protected TextInput Input(string path) => Object.Need(path).NeedInChildren<TextInput>();
}
