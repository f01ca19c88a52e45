namespace Movra.Game;

/// <summary>
/// The player's companions and children. All of their state is the store's "ladyInfo"; counts are worked out when asked
/// for.
/// </summary>
public partial class LoverController : XActorBehaviour
{
    public const string FIND_NUM_ITEM = "SEARCH_DAN", LUCK_NUM_ITEM = "LUCK_DAN", TRAIN_ITEM = "TRAIN_DAN",
        LOVE_DAN = "LOVE_DAN";
    public const string GAME_ITEM = "ROSES", SEAL_ITEM = "SEAL";

    /// <summary>The companion who dances, and whom the lord's own hero guards.</summary>
    public const string FirstLover = "MM1";

    private static readonly string[] s_numbers =
    [
        "FindNum", "FindCDStartTime", "LuckyNum", "LuckyCDStartTime", "CallNum", "CallCDStartTime", "guessLoseCount",
        "guessWinCount", "BedCount",
    ];

    private static readonly string[] s_trees = ["resetSkillLog", "PYList", "SkillList"];
    private static readonly string[] s_attributes = ["D1", "D2", "D3", "D4"];

    public static LoverController Instance => GlobalManager.main_actor!.Need<LoverController>();

    public static int MaxAutoLuck => Power.GetInt("LUCK.power_restore");

    public static int MaxLuck => Power.GetInt("LUCK.power_max");

    public static int RecoveryLuckTime => Power.GetInt("LUCK.time");

    public static int MaxAutoFind => Power.GetInt("SEARCH.power_restore");

    public static int MaxFind => Power.GetInt("SEARCH.power_max");

    public static int RecoveryFindTime => Power.GetInt("SEARCH.time");

    public static int MaxCall => Power.GetInt("CALL.power_max");

    public static int RecoveryCallTime => Power.GetInt("CALL.time");

    public static int MaxAutoTrain => Power.GetInt("train.power_restore");

    public static int RecoveryTrainTime => Power.GetInt("train.time");

    private static int recoverCallCount => Power.GetInt("CALL.power_restore", 3);

    private static JsonTree Power => Table("lord_power");

    private static int Now => TimeMgr.instance.GetTimeStamp();

    private PropController propCtl => Object.GetPropController();

    private ZubItemController Items => Object.GetZubItemController();

    private JsonTree ladyInfo => propCtl.GetSubJsonTree("ladyInfo") ?? JsonTree.Empty;

    public static JsonTree Table(string name) => ConfigManager.GetConfig(name) ?? JsonTree.Empty;

    /// <summary>How many items one purchase offers for a row of "lord_power".</summary>
    public static int MaxRefills(string counter, int usualCap) =>
        Divide(Power.GetInt(counter + ".power_max", 300), Power.GetInt(counter + ".power_restore", usualCap));

    public void initInfo(JsonTree jst) => Log.Info(jst.ToString());

    public int GetCurLuck() => Recovered(ladyInfo, "LuckyNum", "LuckyCDStartTime", MaxAutoLuck, RecoveryLuckTime);

    public int GetCurFind() => Recovered(ladyInfo, "FindNum", "FindCDStartTime", MaxAutoFind, RecoveryFindTime);

    /// <summary>A start of 0 means that nothing comes back.</summary>
    public int GetCurCall() => ladyInfo.GetInt("CallCDStartTime") is var start && start >= 1 && start < Now
        ? Recovered(ladyInfo, "CallNum", "CallCDStartTime", Math.Min(recoverCallCount, MaxCall), RecoveryCallTime)
        : ladyInfo.GetInt("CallNum");

    public int FindRecoverRemainning() => Remaining(ladyInfo.GetInt("FindCDStartTime"), RecoveryFindTime);

    public int CallRecoverRemainning() => Remaining(ladyInfo.GetInt("CallCDStartTime"), RecoveryCallTime);

    public int TrainRecoverRemainning(string id) => Remaining(Child(id).GetInt("TrainCD"), RecoveryTrainTime);

    internal static int Divide(int amount, int by) => by == 0 ? 0 : amount / by;

    /// <summary>Takes over what a reply tells of companions and children, as one change of the store.</summary>
    internal void UpdateInfo(JsonTree data)
    {
        var changes = new JsonTree();
        foreach (var key in s_numbers.Where(data.ContainsKey))
            changes["ladyInfo." + key] = data.GetInt(key);
        NoteOffsets(data);
        foreach (var key in s_trees.Where(data.IsSubJsonTree))
            changes["ladyInfo." + key] = data.GetSubJsonTree(key);
        foreach (var (id, child) in data.GetSubJsonTree("OffspringList").SubTrees())
        {
            if (GetChildInfo(id) is { IsEmpty: false } known && known.GetInt("Level") < child.GetInt("Level"))
                child["uplv"] = child.GetInt("Level") - known.GetInt("Level");
            changes["ladyInfo.OffspringList." + id] = child;
        }
        propCtl.UpdatePropertySet(changes);
    }

    private static int Recovered(JsonTree record, string count, string start, int cap, int interval) =>
        record.IsEmpty || record.GetInt(count) >= cap
            ? record.GetInt(count)
            : Math.Min(record.GetInt(count) + Divide(Now - record.GetInt(start), interval), cap);

    private static int Remaining(int start, int interval) => interval == 0 ? 0 : interval - (Now - start) % interval;

    /// <summary>Fires no change: the screen that asked is told instead.</summary>
    private void UpdateLoverViewInfo(JsonTree data)
    {
        NoteOffsets(data);
        foreach (var key in ((string[])["PYList", "SkillList"]).Where(data.IsSubJsonTree))
            propCtl.SetSubJsonTree("ladyInfo." + key, data.GetSubJsonTree(key), fireEvent: false);
    }

    private void NoteOffsets(JsonTree data)
    {
        if (ladyInfo.GetSubJsonTree("PYList") is not { } known)
            return;
        foreach (var (id, lover) in data.GetSubJsonTree("PYList").SubTrees())
            foreach (var attribute in s_attributes)
                lover[attribute + "_offset"] = lover.GetInt(attribute) - known.GetInt($"{id}.{attribute}");
    }
}
