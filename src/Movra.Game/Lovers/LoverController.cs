namespace Movra.Game;

/// <summary>
/// The player's companions and children. Their data is in the property store under "ladyInfo". Counts that recover over
/// time are calculated on each call.
/// </summary>
public partial class LoverController : XActorBehaviour
{
    public const string FIND_NUM_ITEM = "SEARCH_DAN", LUCK_NUM_ITEM = "LUCK_DAN", TRAIN_ITEM = "TRAIN_DAN",
        LOVE_DAN = "LOVE_DAN";
    public const string GAME_ITEM = "ROSES", SEAL_ITEM = "SEAL";

    /// <summary>The first companion, who dances for the player and is always guarded by the lord's own hero.</summary>
    public const string FirstLover = "MM1";

    private static readonly string[] s_numberKeys =
    [
        "FindNum", "FindCDStartTime", "LuckyNum", "LuckyCDStartTime", "CallNum", "CallCDStartTime", "guessLoseCount",
        "guessWinCount", "BedCount",
    ];

    private static readonly string[] s_treeKeys = ["resetSkillLog", "PYList", "SkillList"];
    private static readonly string[] s_attributes = ["D1", "D2", "D3", "D4"];

    public static LoverController Instance => GlobalManager.main_actor!.Need<LoverController>();

    public static int MaxAutoLuck => RecoveryTable.GetInt("LUCK.power_restore");

    public static int MaxLuck => RecoveryTable.GetInt("LUCK.power_max");

    public static int RecoveryLuckTime => RecoveryTable.GetInt("LUCK.time");

    public static int MaxAutoFind => RecoveryTable.GetInt("SEARCH.power_restore");

    public static int MaxFind => RecoveryTable.GetInt("SEARCH.power_max");

    public static int RecoveryFindTime => RecoveryTable.GetInt("SEARCH.time");

    public static int MaxCall => RecoveryTable.GetInt("CALL.power_max");

    public static int RecoveryCallTime => RecoveryTable.GetInt("CALL.time");

    public static int MaxAutoTrain => RecoveryTable.GetInt("train.power_restore");

    public static int RecoveryTrainTime => RecoveryTable.GetInt("train.time");

    private static int recoverCallCount => RecoveryTable.GetInt("CALL.power_restore", 3);

    private static JsonTree RecoveryTable => Table("lord_power");

    private static int Now => TimeMgr.instance.GetTimeStamp();

    private PropController propCtl => Object.GetPropController();

    private ZubItemController Items => Object.GetZubItemController();

    private JsonTree ladyInfo => propCtl.GetSubJsonTree("ladyInfo") ?? JsonTree.Empty;

    public static JsonTree Table(string name) => ConfigManager.GetConfig(name) ?? JsonTree.Empty;

    /// <summary>
    /// Returns how many refill items can be used or bought at once for a counter in the table "lord_power".
    /// </summary>
    public static int GetMaxRefills(string counter, int defaultAutoCap) =>
        DivideOrZero(RecoveryTable.GetInt(counter + ".power_max", 300),
            RecoveryTable.GetInt(counter + ".power_restore", defaultAutoCap));

    /// <summary>Only logs the data.</summary>
    public void initInfo(JsonTree data) => Log.Info(data.ToString());

    public int GetCurLuck() =>
        GetRecoveredCount(ladyInfo, "LuckyNum", "LuckyCDStartTime", MaxAutoLuck, RecoveryLuckTime);

    public int GetCurFind() => GetRecoveredCount(ladyInfo, "FindNum", "FindCDStartTime", MaxAutoFind, RecoveryFindTime);

    /// <summary>
    /// Returns the number of visits left. They only recover if the property store has a start time for the recovery.
    /// </summary>
    public int GetCurCall() => ladyInfo.GetInt("CallCDStartTime") is var start && start >= 1 && start < Now
        ? GetRecoveredCount(ladyInfo, "CallNum", "CallCDStartTime", Math.Min(recoverCallCount, MaxCall),
            RecoveryCallTime)
        : ladyInfo.GetInt("CallNum");

    public int FindRecoverRemainning() => GetSecondsToNext(ladyInfo.GetInt("FindCDStartTime"), RecoveryFindTime);

    public int CallRecoverRemainning() => GetSecondsToNext(ladyInfo.GetInt("CallCDStartTime"), RecoveryCallTime);

    public int TrainRecoverRemainning(string id) => GetSecondsToNext(Child(id).GetInt("TrainCD"), RecoveryTrainTime);

    internal static int DivideOrZero(int amount, int by) => by == 0 ? 0 : amount / by;

    /// <summary>
    /// Stores the data about companions and children in a reply, as a single change of the property store.
    /// </summary>
    internal void UpdateInfo(JsonTree data)
    {
        var changes = new JsonTree();
        foreach (var key in s_numberKeys.Where(data.ContainsKey))
            changes["ladyInfo." + key] = data.GetInt(key);
        AddAttributeGains(data);
        foreach (var key in s_treeKeys.Where(data.IsSubJsonTree))
            changes["ladyInfo." + key] = data.GetSubJsonTree(key);
        foreach (var (id, child) in data.GetSubJsonTree("OffspringList").SubTrees())
        {
            if (GetChildInfo(id) is { IsEmpty: false } known && known.GetInt("Level") < child.GetInt("Level"))
                child["uplv"] = child.GetInt("Level") - known.GetInt("Level");
            changes["ladyInfo.OffspringList." + id] = child;
        }
        propCtl.UpdatePropertySet(changes);
    }

    private static int GetRecoveredCount(JsonTree record, string countKey, string startKey, int cap, int interval) =>
        record.IsEmpty || record.GetInt(countKey) >= cap
            ? record.GetInt(countKey)
            : Math.Min(record.GetInt(countKey) + DivideOrZero(Now - record.GetInt(startKey), interval), cap);

    private static int GetSecondsToNext(int startTime, int interval) =>
        interval == 0 ? 0 : interval - (Now - startTime) % interval;

    /// <summary>
    /// Stores data about companions without firing change events. The caller updates its screen itself.
    /// </summary>
    private void UpdateLoverViewInfo(JsonTree data)
    {
        AddAttributeGains(data);
        foreach (var key in ((string[])["PYList", "SkillList"]).Where(data.IsSubJsonTree))
            propCtl.SetSubJsonTree("ladyInfo." + key, data.GetSubJsonTree(key), fireEvent: false);
    }

    private void AddAttributeGains(JsonTree data)
    {
        if (ladyInfo.GetSubJsonTree("PYList") is not { } known)
            return;
        foreach (var (id, lover) in data.GetSubJsonTree("PYList").SubTrees())
            foreach (var attribute in s_attributes)
                lover[attribute + "_offset"] = lover.GetInt(attribute) - known.GetInt($"{id}.{attribute}");
    }
}
