namespace Movra.Game;

/// <summary>
/// Opens on F12: a button for each tool, and a line for debug words and the local debugger's commands.
/// </summary>
public class UIDebugMenu : DebugScreen
{
    private int m_commands;

    public static void Show() => OpenIfDebugging("DebugMenuUI");

    protected override void OnStart()
    {
        base.OnStart();
        var (pattern, list) = (xSubObject("tool"), xSubObject("tools"));
        foreach (var (name, run) in DebugTools.All)
        {
            var button = pattern.Clone(list);
            button.Name = button.NeedInChildren<Label>().Text = name;
            button.SetActive(true);
            button.GetComponent<Button>().SetListener(() =>
            {
                CloseUI();
                GlobalManager.instance.StartRoutine(RunWhenLoaded(run));
            });
        }
        Input("command").Submitted = text =>
        {
            CloseUI();
            if (!DebugCommands.TryRun(text))
                XLocalDebugger.instance.OnGetSystemProperty($"n {--m_commands} cmd {text}");
        };
    }

    /// <summary>A battle that is still loading can't be left, and a run is always loading its next one.</summary>
    private static System.Collections.IEnumerator RunWhenLoaded(Action run)
    {
        while (GlobalManager.instance.currentBattleState is { isStartOK: false })
            yield return null;
        run();
    }
}
