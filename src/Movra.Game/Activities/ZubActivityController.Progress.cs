namespace Movra.Game;

// What the player does counts for events that run; the server's own counts replace these whenever an event is looked at.
public partial class ZubActivityController
{
    /// <summary>Adds to a task of the theme activity, while one runs that has it.</summary>
    public void UpdateThemeActivityProgress(string taskId, int deltaNum)
    {
        var now = TimeMgr.instance.GetTimeStamp();
        if (Store.GetSubJsonTree("themeActivity") is not { } theme || theme.GetString("theme_id").Length == 0
            || now < theme.GetInt("start_time") || now >= theme.GetInt("end_time") || theme.GetSubJsonTree("theme_data." + taskId) is not { } task)
            return;
        Store.SetInt($"themeActivity.theme_data.{taskId}.num", Math.Max(0, task.GetInt("num") + deltaNum));
    }
}
