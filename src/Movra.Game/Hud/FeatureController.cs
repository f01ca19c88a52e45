namespace Movra.Game;

/// <summary>
/// Determines which features are unlocked, why a feature is locked, and which entrances the main screen shows. The
/// conditions come from a table, from the server's changes to it ("function_unlock") and from special rules for some
/// features.
/// </summary>
public partial class FeatureController : XActorBehaviour
{
    private const string TableName = "f_funtion_unlock_h5";

    /// <summary>The value of the column "open" that closes a feature for everybody.</summary>
    private const int Closed = 2;

    private GuideController? m_guideCtrl;
    private ZubActivityController? m_activityCtrl;

    private PropController Store => Object.GetPropController();

    private static int Now => TimeMgr.instance.GetTimeStamp();

    private GuideController? guideCtrl =>
        m_guideCtrl != null ? m_guideCtrl : m_guideCtrl = LogIfMissing(Object.FindGuideController());

    private ZubActivityController? activityCtrl =>
        m_activityCtrl != null ? m_activityCtrl : m_activityCtrl = LogIfMissing(Object.FindZubActivityController());

    /// <summary>Whether a feature is unlocked. Features without a table row always are.</summary>
    public bool CheckFeatureIsUnlock(string id) => CheckFeatureIsUnlock(id, GetFeatureCfg(id));

    public bool CheckFeatureIsUnlock(string id, JsonTree? cfg)
    {
        if (cfg is null || cfg.IsEmpty)
            return true;
        if (CheckClosedOrAdminOnly(CheckFuncIsOpenByServer(id)) is { } byServer)
            return byServer;
        if (CheckClosedOrAdminOnly(cfg) is { } byRow)
            return byRow;
        try
        {
            return CheckSpecialConditions(id, cfg)
                ?? (IsParentUnlock(cfg) && IsTaskComplete(cfg) && IsBuildLvEnough(cfg) && IsLordLvEnough(cfg));
        }
        catch (Exception e)
        {
            GlobalManager.LogError("Error Key is : " + id);
            GlobalManager.LogException(new InvalidOperationException($"Key:{id}  {e}", e));
            return false;
        }
    }

    /// <summary>Whether a feature is for administrators only.</summary>
    public bool CheckFeatureIsGMSee(string id) => GetFeatureCfg(id)?.GetInt("gm_see") == 1;

    /// <summary>Returns the rule that the server has set for a feature, or null.</summary>
    public JsonTree? CheckFuncIsOpenByServer(string funcId) => Store.GetSubJsonTree("function_unlock." + funcId);

    public bool IsLordLvEnough(JsonTree cfg) => Store.GetInt("lord.lv") >= cfg.GetInt("lord_lv");

    /// <summary>
    /// Whether one of the player's buildings has the required type and level. False if the row names no building.
    /// </summary>
    public bool IsBuildLvEnough(JsonTree cfg)
    {
        var type = cfg.GetString("need_build");
        if (type == "" || Store.GetSubJsonTree("maincity.building_list") is not { } buildings)
            return false;
        var level = cfg.GetInt("build_lv");
        foreach (var (_, value) in buildings)
            if (value is JsonTree building && building.GetString("build_id") == type
                && building.GetInt("build_lv") >= level)
                return true;
        return false;
    }

    public bool IsParentUnlock(JsonTree cfg) =>
        cfg.GetString("farther_entrance") is not { Length: > 0 } parent || CheckFeatureIsUnlock(parent);

    /// <summary>Whether the player has completed the task that a feature requires.</summary>
    public bool IsTaskComplete(JsonTree cfg)
    {
        var task = cfg.GetString("task_id");
        if (task == "")
            return true;
        try
        {
            var parts = task.Split('_');
            var taskNumber = int.Parse(parts[1], CultureInfo.InvariantCulture);
            switch (parts[0])
            {
                case "MQ" when Object.FindTaskController()?.mainTaskObj is { } mainTask:
                    return taskNumber < mainTask.idNum;
                case "MQ":
                    Log.Info("mainTaskObj is null " + cfg);
                    return false;
                case "GD":
                    return IsPassGrowTask(task);
                default:
                    return true;
            }
        }
        catch (Exception e) when (e is FormatException or IndexOutOfRangeException or OverflowException)
        {
            GlobalManager.LogException(e, cfg);
            return true;
        }
    }

    /// <summary>Whether a growth task comes before the player's current one.</summary>
    public bool IsPassGrowTask(string task_id)
    {
        if (ConfigManager.GetConfig("task_growth", task_id) is not { } row)
        {
            GlobalManager.LogError("cfg == null, task_id=" + task_id);
            return false;
        }
        if (Object.FindTaskController()?.m_curTask is not { } current)
        {
            GlobalManager.LogException(new InvalidOperationException("IsPassGrowTask error" + task_id));
            return false;
        }
        return row.GetInt("s_id") < current.s_id;
    }

    /// <summary>
    /// Returns why a feature is locked, as a text or a text key. If the entrances that lead to the feature are locked
    /// too, returns the reason of the topmost locked entrance.
    /// </summary>
    public string GetUnlockTip(string id)
    {
        var cfg = GetFeatureCfg(id);
        while (cfg is not null && !IsParentUnlock(cfg))
            cfg = GetFeatureCfg(cfg.GetString("farther_entrance"));
        if (cfg is null)
            return "";
        if (!IsBuildLvEnough(cfg))
            return FormatRequirement("build_name_" + cfg.GetString("need_build"), cfg.GetInt("build_lv"));
        return !IsLordLvEnough(cfg) ? FormatRequirement("word_lordGrade1", cfg.GetInt("lord_lv"))
            : CheckSpecialConditions(id, cfg) == false ? "event_over"
            : "word_funnOpen";

        static string FormatRequirement(string key, int level) =>
            string.Format(CultureInfo.InvariantCulture, Localization.Get("Maincity_259"), Localization.Get(key), level);
    }

    public JsonTree? GetFeatureCfg(string id) => ConfigManager.GetConfig(TableName, id);

    public int GetFeatureUnlockLordLevel(string id) => GetFeatureCfg(id)!.GetInt("lord_lv");

    /// <summary>
    /// Returns false for a feature that is closed for everybody. For a feature reserved for administrators, returns
    /// whether the player is one. Returns null if other conditions decide.
    /// </summary>
    private bool? CheckClosedOrAdminOnly(JsonTree? rule) =>
        rule is null ? null
        : rule.GetInt("gm_see") == 1 ? Store.isAdmin()
        : rule.GetInt("open") == Closed ? false
        : null;

    private static T? LogIfMissing<T>(T? controller) where T : XActorBehaviour
    {
        if (controller == null)
            GlobalManager.LogError("FeatureController error: not add " + typeof(T).Name);
        return controller;
    }
}
