namespace Movra.Game;

public partial class MainActorController
{
    public void ExecuteAction(JsonTree action) => StartRoutine(ExecuteActionAsync(action));

    /// <summary>
    /// Takes the player to the place given by a task's action: the screen in "open_ui", or the map if "cmd" is
    /// "worldMap".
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
