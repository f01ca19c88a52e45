namespace Movra.Game;

/// <summary>Hints that lead the player without holding him, each of them once.</summary>
public static partial class WeakGuideManager
{
    /// <summary>
    /// The "heroId" that the heroes' screens point at, and the "type" of what is to be done with him.
    /// </summary>
    public static JsonTree _guideHero { get; set; } = new();

    /// <summary>1 after a hero was reset.</summary>
    public static int _lastResetHero { get; set; }

    /// <summary>The kind of the last draw in the tavern; -1 for none since it was entered.</summary>
    public static int lastLotteryType { get; set; } = -1;

    /// <summary>Whether any hint still waits for a player who stands idle.</summary>
    public static bool isIdleHintLeft => Table.SubTrees()
        .Any(static hint => GuideObj.TextAt(hint.Row, "triggerEvent") == EnumGuideType.Idle && !IsDone(hint.Key));

    private static JsonTree Table => ConfigManager.GetConfig("guide_weak3D") ?? JsonTree.Empty;

    private static SceneObject Player => GlobalManager.main_actor!;

    private static PropController Store => Player.GetPropController();

    /// <summary>Gives the hint that waits for what has happened, if there is one.</summary>
    public static void OnTimer(string name, string info)
    {
        if (TaskController.isGuiding || getConfigByEvent(name, info) is not { } hint)
            return;
        if (name == EnumGuideType.TaskOver)
            GlobalManager.instance.guideMgr.GiveWhenQuiet(hint);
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
                || Stays(row) && row.GetString("pre_id") is { Length: > 0 } before && !IsDone(before))
                continue;
            else if (GetGuideByID(id) is { } hint && Holds(hint))
                return hint;
            else if (Stays(row))
                setGuideFinish(id);
        }
        return null;
    }

    /// <summary>A hint's row with its "id", which may be written to; null for an unknown one.</summary>
    public static JsonTree? GetGuideByID(string id) =>
        Table.GetSubJsonTree(id) is { } row ? new JsonTree { prototype = row, ["id"] = id } : null;

    public static void setGuideFinish(string id) => PreferenceStore.Current.SetInt(KeyOf(id), 1);

    /// <summary>Notes a hint as done, with those that depend on it, and lets the next one follow.</summary>
    public static void FinishWeakGuide(JsonTree? row)
    {
        if (row?.GetString("id") is not { } id || GlobalManager.main_actor == null || IsDone(id))
            return;
        setGuideFinish(id);
        foreach (var (key, _) in Table.SubTrees().Where(hint => hint.Row.GetString("depend_id") == id))
            setGuideFinish(key);
        GlobalManager.instance.guideMgr.TriggerGuide(EnumGuideType.WeakGuideStepComplete, id);
    }

    /// <summary>Such a hint comes again until it is followed or its condition no longer holds.</summary>
    internal static bool Stays(JsonTree row) => row.GetInt("stays") == 1;

    /// <summary>For a lord whom an earlier version has led, its notes hold too: they went by his number alone.</summary>
    private static bool IsDone(string id)
    {
        var notes = PreferenceStore.Current;
        return notes.GetInt(KeyOf(id), notes.Has(GuideManager.RecordKey) ? 0 : notes.GetInt(NumberKeyOf(id))) == 1;
    }

    private static string KeyOf(string id) => $"{NumberKeyOf(id)}_{Store.GetInt("reg_time")}";

    /// <summary>The hints for new members come again in another alliance.</summary>
    private static string NumberKeyOf(string id) =>
        $"{Store.GetString("lord.uid")}_weak_guide_{id}"
            + (id is "MG53" or "MG54" ? "_" + Store.GetString("group.gid") : "");
}
