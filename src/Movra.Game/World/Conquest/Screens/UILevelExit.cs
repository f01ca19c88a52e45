namespace Movra.Game;

/// <summary>Asks whether to give a conquest level up.</summary>
public class UILevelExit : PlayerScreen
{
    private bool exit;

    public UILevelExit() => startsAtOnce = true;

    /// <param name="callBack">Hears "exit", however the question is closed.</param>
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
