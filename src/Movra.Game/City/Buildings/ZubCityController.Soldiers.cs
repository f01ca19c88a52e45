namespace Movra.Game;

// Costs and numbers of soldiers, and the speed-up items for instant training.
public partial class ZubCityController
{
    private const string SmallTrainingItem = "SPDT1";
    private const string MinuteItem = "SPD1";

    private static readonly string[] s_classEmblems = ["bubing_biao", "gongbing_biao", "qibing_biao", "fashibing_biao",
        "qiangbing_biao"];

    private (int Attack, int Defence, int Life)? soldierMaxValue;

    public JsonTree SoldierList => Store.GetSubJsonTree("soldier_list") ?? new JsonTree();

    /// <summary>Returns an amount that is reduced by a buff.</summary>
    public static float ApplyBuffValue(float count, float buff) => BuffRule.Reduce(count, buff);

    /// <summary>
    /// Returns the sprite name of the emblem of a soldier's class, or an empty string for any other id.
    /// </summary>
    public static string GetSoldierTypeSpriteName(string soldierId) =>
        soldierId.StartsWith('S')
            && int.TryParse(soldierId.AsSpan(1), NumberStyles.None, CultureInfo.InvariantCulture, out var number)
            && number is >= 1 and <= 25
            ? s_classEmblems[(number - 1) % s_classEmblems.Length]
            : "";

    /// <summary>Returns the unrounded cost of one soldier, including the player's buffs.</summary>
    public JsonTree UpdateByBuff(string soldier, JsonTree needRes)
    {
        var row = ConfigManager.GetConfig("soldier", soldier) ?? JsonTree.Empty;
        var buff = Object.GetZubBuffController().GetTotalBuffValue($"{row.GetInt("type")}_{row.GetInt("grade")}_cr");
        var cost = new JsonTree();
        foreach (var code in needRes.GetKeys())
            cost[code] = ApplyBuffValue(needRes.GetInt(code), buff);
        return cost;
    }

    /// <param name="needRes">Cost of one soldier.</param>
    public bool CheckTrainSoldierResEnough(JsonTree needRes, int train_num)
    {
        var resources = SelfRes;
        return needRes.GetKeys()
            .TrueForAll(code => resources.GetInt64(code) >= TroopRule.Cost(needRes.GetFloat(code), train_num));
    }

    /// <summary>Whether to show the button that trains soldiers at once with speed-up items.</summary>
    public bool IsShowUseTrainSpeedUpItemBtn(string soldier, int num) =>
        (ConfigManager.GetConfig("kelda_rule")?.GetInt("train_burst") ?? 0) < GetBuildLv(EnumBuildName.Castle)
        && TrainingItems().Count > 0
        && CheckTrainSoldierResEnough(
            UpdateByBuff(soldier,
                ConfigManager.GetConfig("soldier", soldier)?.GetSubJsonTree("need_res") ?? JsonTree.Empty), num)
        && GlobalManager.IS_NEW_MAP;

    /// <summary>
    /// Returns the speed-up items for an instant training. "num" is negative for items that are used, and positive for
    /// items given back for excess time.
    /// </summary>
    public List<JsonTree>? CheckTrainItems(int seconds)
    {
        var items = TrainingItems();
        if (items.Count == 0)
            return null;
        items = [.. items.OrderByDescending(static item => item.GetInt("sort"))];
        var (used, small, minutes, _) = TroopRule.ChooseItems(
            seconds, items.Select(item =>
                ((long)Object.GetZubItemController().GetItemCount(item.GetString("id")), SecondsOf(item))),
            SecondsOf(ConfigManager.GetConfig("item", SmallTrainingItem)));
        var plan = items.Zip(used,
            static (item, count) => JsonTree.Create("id", item.GetString("id"), "num", -count)).ToList();
        if (small > 0)
            plan.Add(JsonTree.Create("id", SmallTrainingItem, "num", small));
        if (minutes > 0)
            plan.Add(JsonTree.Create("id", MinuteItem, "num", minutes));
        return plan;
    }

    /// <summary>
    /// Asks the player to agree to the items that an instant training uses, then calls <paramref name="cb"/>. Calls it
    /// at once if the player has switched off this question for today.
    /// </summary>
    public void CheckShowUseTrainSpeedUpItemTip(int realSecond, UIEventCallback? cb)
    {
        var skipKey = "UseTrainItemTipFlag_" + Lord.uidk;
        if (PlayerPrefsManager.GetInt(skipKey) != 0)
        {
            cb?.Invoke(JsonTree.Empty);
            return;
        }
        UIUseTrainSpeedUpItem.Show(CheckTrainItems(realSecond), new XUIEventCallback(this, answer =>
        {
            Log.Info("Yes UIUseTrainSpeedUpItem call");
            if (answer.GetBool("checkbox_value"))
                PlayerPrefsManager.SetInt(skipKey, 1, ZubShopController.DIAMOND_NOT_TIP_TIME);
            cb?.Invoke(JsonTree.Empty);
        }));
    }

    /// <summary>Returns the number of soldiers at home.</summary>
    public int GetSoldierCurNum(string soldier_id) => SoldierList.GetInt(soldier_id + ".curnum");

    /// <summary>Returns the number of soldiers that aren't wounded.</summary>
    public int GetSoliderCount(string soldier_id) => GetSoliderCount(SoldierList.GetSubJsonTree(soldier_id));

    public int GetSoliderCount(JsonTree? record) =>
        record is null ? 0 : Math.Max(0, record.GetInt("sum") - record.GetInt("hurt"));

    /// <summary>Returns the number of soldiers that can be promoted.</summary>
    public int GetUpgradeSoliderCount(string soldier_id) =>
        GetUpgradeSoliderCount(SoldierList.GetSubJsonTree(soldier_id));

    public int GetUpgradeSoliderCount(JsonTree? record) => Math.Max(0, record?.GetInt("curnum") ?? 0);

    /// <summary>Returns the highest attack, defence and life among the soldiers of the top tier.</summary>
    public (int Attack, int Defence, int Life) GetSoldierMaxValue()
    {
        if (soldierMaxValue is { } cachedValue)
            return cachedValue;
        var soldiers = (ConfigManager.GetConfig("soldier") ?? JsonTree.Empty).Values.OfType<JsonTree>()
            .Where(static row => row.GetInt("sort") == 3)
            .Select(static row => row.GetSubJsonTree("property", JsonTree.Empty)).ToList();
        soldierMaxValue = (MaxOf(static row => row.GetInt("atk_p") + row.GetInt("atk_m")),
            MaxOf(static row => row.GetInt("def_p") + row.GetInt("def_m")), MaxOf(static row => row.GetInt("hp_max")));
        return soldierMaxValue.Value;

        int MaxOf(Func<JsonTree, int> value) => soldiers.Select(value).Append(0).Max();
    }

    public string? ToRomanNum(int grade) => grade switch
    {
        1 => "\u2160",
        2 => "\u2161",
        3 => "\u2162",
        4 => "\u2163",
        5 => "V",
        _ => null,
    };

    /// <summary>Whether a building of the given level can train a soldier type.</summary>
    public bool GetSoldierIsPuduceByTroop(string soldierId, string buildingType, int buildLv) =>
        GetBuildingCfg(buildingType, buildLv)?.GetObjectList("effect.soldier_id").Contains(soldierId) == true;

    /// <summary>Logs the resources of which the two trees contain different amounts.</summary>
    public void DebugResError(string error, JsonTree money, JsonTree tempRes)
    {
        var differences = new JsonTree();
        foreach (var code in money.GetKeys())
            if (tempRes.GetInt(code) - money.GetInt(code) is not 0 and var difference)
                differences[code] = difference;
        GlobalManager.LogError(error + differences);
    }

    private static long SecondsOf(JsonTree? item) => Math.Max(1, item?.GetInt("effect.spd_soldier", 1) ?? 1);

    /// <summary>
    /// Returns the player's speed-up items for training. Leaves out the free item that the bag's list can also contain.
    /// </summary>
    private List<JsonTree> TrainingItems()
    {
        var bag = Object.GetZubItemController();
        return bag.GetBagItemsByType((int)enItemType.TRAIN_SPEED_UP)
            .FindAll(item => bag.GetItemCount(item.GetString("id")) > 0);
    }
}
