namespace Movra.Game;

public partial class MainActorController
{
    public void ExecuteAction(JsonTree action) => StartRoutine(ExecuteActionAsync(action));

    /// <summary>
    /// Opens what a task's action leads to: the screen in "open_ui", or the world map if there is none and "cmd" is
    /// "worldMap". If "open_ui" is the world map and already open, closes the list of daily tasks instead.
    /// </summary>
    public IEnumerator ExecuteActionAsync(JsonTree action)
    {
        var screen = action.GetString("open_ui");
        if (screen.Length == 0 && action.GetString("cmd") == "worldMap")
            UIWorldMap.Show(null);
        else if (screen == "WorldMapUI" && UIMgr.instance.IsUIActive(screen))
            UIMgr.instance.CloseUI("DailyTaskUI");
        else if (screen.Length > 0)
            yield return UIMgr.instance.ShowUIAsync(screen, action);
    }
}
