namespace Movra.Game;

/// <summary>Shows hints that don't block the player. A completed hint isn't shown again.</summary>
public static partial class WeakGuideManager
{
    /// <summary>
    /// The hero that the hero screens point at, as "heroId", and what the player should do with the hero, as "type".
    /// </summary>
    public static JsonTree _guideHero { get; set; } = new();

    /// <summary>1 after the player has reset a hero, otherwise 0.</summary>
    public static int _lastResetHero { get; set; }

    /// <summary>The type of the last draw in the tavern, or -1 if there was none since the player entered it.</summary>
    public static int lastLotteryType { get; set; } = -1;

    /// <summary>Whether any hint for an idle player hasn't been done yet.</summary>
    public static bool isIdleHintLeft => Table.SubTrees()
        .Any(static hint => GuideObj.TextAt(hint.Row, "triggerEvent") == EnumGuideType.Idle && !IsDone(hint.Key));

    private static JsonTree Table => ConfigManager.GetConfig("guide_weak3D") ?? JsonTree.Empty;

    private static SceneObject Player => GlobalManager.main_actor!;

    private static PropController Store => Player.GetPropController();

    /// <summary>
    /// Shows the hint that waits for the given event, if there is one. After a task, the hint waits until the player is
    /// idle.
    /// </summary>
    public static void OnTimer(string eventName, string parameter)
    {
        if (TaskController.isGuiding || getConfigByEvent(eventName, parameter) is not { } hint)
            return;
        if (eventName == EnumGuideType.TaskOver)
            GlobalManager.instance.guideMgr.ShowHintWhenIdle(hint);
        else
            excuteGuide(hint);
    }

    /// <summary>
    /// Returns the first hint that waits for the event and whose conditions are met. Marks hints that the player no
    /// longer needs as done.
    /// </summary>
    public static JsonTree? getConfigByEvent(string eventName, string parameter)
    {
        var level = Store.GetInt("lord.lv");
        foreach (var (id, row) in Table.SubTrees()
            .Where(hint => GuideObj.TextAt(hint.Row, "triggerEvent") == eventName && !IsDone(hint.Key))
                     .OrderBy(static hint => hint.Row.GetInt("sort")))
        {
            if (level < row.GetInt("open_lv"))
                continue;
            if (level > row.GetInt("close_lv"))
                setGuideFinish(id);
            else if (GuideObj.TextAt(row, "triggerParam") != parameter
                || StaysUntilFollowed(row) && row.GetString("pre_id") is { Length: > 0 } previousId
                && !IsDone(previousId))
                continue;
            else if (GetGuideByID(id) is { } hint && IsConditionMet(hint))
                return hint;
            else if (StaysUntilFollowed(row))
                setGuideFinish(id);
        }
        return null;
    }

    /// <summary>Returns a writable copy of a hint's row with its "id", or null if there is no such hint.</summary>
    public static JsonTree? GetGuideByID(string id) =>
        Table.GetSubJsonTree(id) is { } row ? new JsonTree { prototype = row, ["id"] = id } : null;

    public static void setGuideFinish(string id) => PreferenceStore.Current.SetInt(KeyOf(id), 1);

    /// <summary>Marks a hint and the hints that depend on it as done, and starts the hint that comes next.</summary>
    public static void FinishWeakGuide(JsonTree? row)
    {
        if (row?.GetString("id") is not { } id || GlobalManager.main_actor == null || IsDone(id))
            return;
        setGuideFinish(id);
        foreach (var (key, _) in Table.SubTrees().Where(hint => hint.Row.GetString("depend_id") == id))
            setGuideFinish(key);
        GlobalManager.instance.guideMgr.TriggerGuide(EnumGuideType.WeakGuideStepComplete, id);
    }

    /// <summary>Whether a hint is repeated until the player follows it or its condition is no longer met.</summary>
    internal static bool StaysUntilFollowed(JsonTree row) => row.GetInt("stays") == 1;

    /// <summary>
    /// Whether a hint is done. Earlier versions saved this under a key without the player's registration time. That key
    /// is read only if the guide has no progress under its current key.
    /// </summary>
    private static bool IsDone(string id)
    {
        var preferences = PreferenceStore.Current;
        return preferences.GetInt(KeyOf(id), preferences.Has(GuideManager.RecordKey)
            ? 0 : preferences.GetInt(KeyWithoutTime(id))) == 1;
    }

    private static string KeyOf(string id) => $"{KeyWithoutTime(id)}_{Store.GetInt("reg_time")}";

    /// <summary>
    /// Returns a hint's key without the player's registration time. The hints for new alliance members have a key for
    /// each alliance, so that they appear again in the next alliance.
    /// </summary>
    private static string KeyWithoutTime(string id) =>
        $"{Store.GetString("lord.uid")}_weak_guide_{id}"
            + (id is "MG53" or "MG54" ? "_" + Store.GetString("group.gid") : "");
}
