namespace Movra.Game;

/// <summary>
/// A menu that opens with F12. It has a button for each debugging tool, and an input for debug words and commands of
/// the local debugger.
/// </summary>
public class UIDebugMenu : DebugScreen
{
    private int m_lastCommandNumber;

    public static void Show() => OpenIfDebugging("DebugMenuUI");

    protected override void OnStart()
    {
        base.OnStart();
        var (buttonTemplate, list) = (xSubObject("tool"), xSubObject("tools"));
        foreach (var (name, run) in DebugTools.All)
        {
            var button = buttonTemplate.Clone(list);
            button.Name = button.NeedInChildren<Label>().Text = name;
            button.SetActive(true);
            button.GetComponent<Button>().SetListener(() =>
            {
                CloseUI();
                GlobalManager.instance.StartRoutine(RunWhenLoaded(run));
            });
        }
        FindInput("command").Submitted = text =>
        {
            CloseUI();
            if (!DebugCommands.TryRun(text))
                XLocalDebugger.instance.OnGetSystemProperty($"n {--m_lastCommandNumber} cmd {text}");
        };
    }

    /// <summary>
    /// Runs a tool. If a battle is loading, waits until it has loaded, because a battle can't be left before that.
    /// During a test run, the next battle is often still loading.
    /// </summary>
    private static System.Collections.IEnumerator RunWhenLoaded(Action run)
    {
        while (GlobalManager.instance.currentBattleState is { isStartOK: false })
            yield return null;
        run();
    }
}
