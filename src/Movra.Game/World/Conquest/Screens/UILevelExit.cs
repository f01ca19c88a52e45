namespace Movra.Game;

/// <summary>Asks the player whether to give up the current conquest level.</summary>
public class UILevelExit : PlayerScreen
{
    private bool exit;

    public UILevelExit() => startsAtOnce = true;

    /// <param name="callBack">Called when the screen closes. Its argument's "exit" is true if the player gives
    /// up.</param>
    public static void Show(UIEventCallback callBack) =>
        UIMgr.instance.ShowUI("LevelExitUI", JsonTree.Create("cb", callBack));

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        Args.GetUIEventCallback("cb")?.Invoke(JsonTree.Create("exit", exit));
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("btnCancel", CloseUI);
        OnTap("btnOK", () =>
        {
            exit = true;
            CloseUI();
        });
    }

    protected override void Draw() => exit = false;
}
