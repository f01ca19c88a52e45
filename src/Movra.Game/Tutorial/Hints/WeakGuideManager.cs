namespace Movra.Game;

/// <summary>Shows hints that don't block the player. A completed hint isn't shown again.</summary>
public static partial class WeakGuideManager
{
    /// <summary>The hero that the heroes' screens point at as "heroId", and the suggested action as "type".</summary>
    public static JsonTree _guideHero { get; set; } = new();

    /// <summary>1 after the player has reset a hero, otherwise 0.</summary>
    public static int _lastResetHero { get; set; }

    /// <summary>The type of the last draw in the tavern, or -1 if there was none since the player entered it.</summary>
    public static int lastLotteryType { get; set; } = -1;

    /// <summary>Whether there is still a hint for an idle player that isn't done.</summary>
    public static bool isIdleHintLeft => Table.SubTrees()
        .Any(static hint => GuideObj.TextAt(hint.Row, "triggerEvent") == EnumGuideType.Idle && !IsDone(hint.Key));

    private static JsonTree Table => ConfigManager.GetConfig("guide_weak3D") ?? JsonTree.Empty;

    private static SceneObject Player => GlobalManager.main_actor!;

    private static PropController Store => Player.GetPropController();

    /// <summary>Shows the hint that waits for the given event, if there is one.</summary>
    public static void OnTimer(string name, string info)
    {
        if (TaskController.isGuiding || getConfigByEvent(name, info) is not { } hint)
            return;
        if (name == EnumGuideType.TaskOver)
            GlobalManager.instance.guideMgr.ShowHintWhenIdle(hint);
        else
            excuteGuide(hint);
    }

    public static JsonTree? getConfigByEvent(string name, string info)
    {
        var level = Store.GetInt("lord.lv");
        foreach (var (id, row) in Table.SubTrees()
            .Where(hint => GuideObj.TextAt(hint.Row, "triggerEvent") == name && !IsDone(hint.Key))
                     .OrderBy(static hint => hint.Row.GetInt("sort")))
        {
            if (level < row.GetInt("open_lv"))
                continue;
            if (level > row.GetInt("close_lv"))
                setGuideFinish(id);
            else if (GuideObj.TextAt(row, "triggerParam") != info
                || StaysUntilFollowed(row) && row.GetString("pre_id") is { Length: > 0 } before && !IsDone(before))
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

    /// <summary>Marks a hint as done, with the hints that depend on it, and starts the next one.</summary>
    public static void FinishWeakGuide(JsonTree? row)
    {
        if (row?.GetString("id") is not { } id || GlobalManager.main_actor == null || IsDone(id))
            return;
        setGuideFinish(id);
        foreach (var (key, _) in Table.SubTrees().Where(hint => hint.Row.GetString("depend_id") == id))
            setGuideFinish(key);
        GlobalManager.instance.guideMgr.TriggerGuide(EnumGuideType.WeakGuideStepComplete, id);
    }

    /// <summary>Whether a hint appears again until the player follows it or its condition is no longer met.</summary>
    internal static bool StaysUntilFollowed(JsonTree row) => row.GetInt("stays") == 1;

    /// <summary>
    /// Whether a hint is done. Earlier versions saved this under a key without the registration time, which counts as
    /// long as there is no newer progress of the guide.
    /// </summary>
    private static bool IsDone(string id)
    {
        var notes = PreferenceStore.Current;
        return notes.GetInt(KeyOf(id), notes.Has(GuideManager.RecordKey) ? 0 : notes.GetInt(KeyWithoutTime(id))) == 1;
    }

    private static string KeyOf(string id) => $"{KeyWithoutTime(id)}_{Store.GetInt("reg_time")}";

    /// <summary>
    /// Returns a hint's key without the registration time. Hints for new members have a key for each alliance, so that
    /// they appear again after a change of alliance.
    /// </summary>
    private static string KeyWithoutTime(string id) =>
        $"{Store.GetString("lord.uid")}_weak_guide_{id}"
            + (id is "MG53" or "MG54" ? "_" + Store.GetString("group.gid") : "");
}
