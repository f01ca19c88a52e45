namespace Movra.Game;

/// <summary>Shows one task of the alliance league: an available one, or the one that the player has accepted.</summary>
public class UIAllianceActivityCell : XUIBehaviour
{
    public enum State
    {
        ACCEPTABLE,
        ACCEPTED,
        UNACCEPT,
        FINISHED,
        WAIT_FOR_REFRESH,
    }

    /// <summary>
    /// The id of an available task and the time from which it can be accepted; null in the cell of the player's own
    /// task.
    /// </summary>
    [NotInTemplate]
    public (string Id, int Time)? task { get; set; }

    public static JsonTree MyTask => LeagueData.GetSubJsonTree("myTask", JsonTree.Empty);

    public JsonTree Row =>
        ConfigManager.GetConfig("union_task", task?.Id ?? MyTask.GetString("taskId")) ?? JsonTree.Empty;

    public string TaskName => UnionTexts.Format(Row.GetString("task"), Row.GetInt("target_num"));

    public string ScoreText => Localization.Get("personal_activity_11") + Row.GetString("integral");

    private static JsonTree LeagueData =>
        GlobalManager.main_actor!.GetPropController().GetSubJsonTree("groupActivity") ?? JsonTree.Empty;

    public State GetState()
    {
        var now = TimeMgr.instance.GetTimeStamp();
        if (task is { } offered)
            return offered.Time > now ? State.WAIT_FOR_REFRESH : State.ACCEPTABLE;
        return MyTask.GetInt("status") == 1
            ? State.FINISHED
            : MyTask.GetInt("endTime") > now ? State.ACCEPTED : State.UNACCEPT;
    }

    /// <param name="changed">Called when the end of a countdown has changed the state.</param>
    public void UpdateUI(StdCallbackFunc changed)
    {
        var state = GetState();
        var isWaiting = state == State.WAIT_FOR_REFRESH;
        xWidget<Sprite>("bg").SetSpriteName(task is null ? "card_purple" : "card_blue");
        xWidget<Sprite>("bg").SetGrey(isWaiting);
        xSubObject("label1").SetActive(task is null);
        xLabel("label2").Text = isWaiting
            ? ""
            : state == State.UNACCEPT ? Localization.Get("activity_not_pickup") : TaskName;
        xWidget<Sprite>("picture")
            .SetSpriteName(isWaiting ? "prop_hourglass" : task is null ? "null" : Row.GetString("icon"));
        xLabel("label3").Text = state is State.ACCEPTABLE or State.ACCEPTED ? ScoreText : "";
        xSubObject("icon").SetActive(state == State.FINISHED);
        xSubObject("btn_cancel").SetActive(state == State.ACCEPTABLE && LeagueData.GetInt("delAuth") == 1);
        xSubObject("sp_countdown").SetActive(isWaiting);
        if (isWaiting)
            xWidget<XCountdown>("time").RunUntil(task!.Value.Time, changed);
    }
}
