namespace Movra.Game;

/// <summary>
/// Applies <see cref="TroopRule"/> to the configuration of soldiers and traps, and to this player's buffs.
/// </summary>
public static class TroopTable
{
    public const string TrainingSpeedBuff = "10_spd_train", BatchSizeBuff = "10_train_scaling",
        HealingSpeedBuff = "10_spd_treat";

    private const int SoldierKinds = 25;
    private const int Mage = 4;

    private static ZubBuffController Buffs => GlobalManager.main_actor!.GetZubBuffController();

    /// <summary>Returns the configuration of a soldier or trap, or an empty tree if the id is unknown.</summary>
    public static JsonTree Row(string id) => ConfigManager.GetConfig("soldier", id) ?? JsonTree.Empty;

    public static string Name(string id) => Localization.Get(Row(id).GetString("name"));

    /// <summary>Returns what a single soldier or trap costs before buffs.</summary>
    public static JsonTree Cost(string id) => Row(id).GetSubJsonTree("need_res", JsonTree.Empty);

    /// <summary>Returns the effects of a building at a level.</summary>
    public static JsonTree GetBuildingEffect(string build_id, int level) =>
        ZubCityController.GetBuildingCfg(build_id, level)?.GetSubJsonTree("effect") ?? JsonTree.Empty;

    /// <summary>Returns the ratio for a progress bar, from 0 to 1. It is 0 if the whole is 0.</summary>
    public static float Ratio(float part, float whole) => whole > 0 ? Math.Clamp(part / whole, 0, 1) : 0;

    public static int Round(float value) => (int)MathF.Round(value);

    public static (int Attack, int Defence, int Life) Stats(string id)
    {
        var stats = Row(id).GetSubJsonTree("property", JsonTree.Empty);
        return (stats.GetInt("atk_p") + stats.GetInt("atk_m"), stats.GetInt("def_p") + stats.GetInt("def_m"),
            stats.GetInt("hp_max"));
    }

    public static int GetMaxBatchSize(JsonTree barracks, float buff) =>
        BuffRule.Capacity(barracks.GetInt("every_soldier_limit"), buff);

    public static int TrainingSeconds(string id, int count) => Round(TrainingTime(id, count));

    /// <summary>Returns the training time that speed-up items have to cover, rounded up to whole seconds.</summary>
    public static int GetSecondsToSpeedUp(string id, int count) => TroopRule.RoundUpSeconds(TrainingTime(id, count));

    /// <summary>
    /// Returns the best soldier of each type, except mages, that a barracks of the given level can train.
    /// </summary>
    public static List<string> GetBestTiers(int level) =>
    [
        .. Enumerable.Range(1, SoldierKinds).Select(static number => $"S{number}")
            .Where(id => Row(id) is { IsEmpty: false } row && row.GetInt("up_need_buildlv") <= level
                && row.GetInt("type") != Mage)
            .GroupBy(static id => Row(id).GetInt("type"))
            .Select(static tiers => tiers.MaxBy(static id => Row(id).GetInt("up_need_buildlv"))!),
    ];

    /// <summary>
    /// Returns the best soldier that a barracks can train of the same type as the given soldier; null if there is none.
    /// </summary>
    public static string? HighestTier(string id, JsonTree barracks) => barracks.GetStringList("soldier_id")
        .Where(other => Row(other).GetInt("type") == Row(id).GetInt("type"))
        .MaxBy(static other => Row(other).GetInt("grade"));

    /// <summary>Returns what it costs to heal soldiers or to repair traps.</summary>
    /// <param name="round">Rounds the cost of each type of soldier or trap.</param>
    public static JsonTree HealOrRepairCost(JsonTree counts, Func<float, int> round)
    {
        var total = new JsonTree();
        foreach (var id in counts.Keys)
            foreach (var code in Cost(id).Keys)
                total[code] = total.GetInt(code) + round(
                    TroopRule.HealingCost(Cost(id).GetInt(code), Row(id).GetFloat("heal_cost_rate"),
                        counts.GetInt(id)));
        return total;
    }

    /// <summary>Returns how many seconds it takes to heal soldiers or to repair traps, before buffs.</summary>
    public static float GetHealOrRepairSeconds(JsonTree counts) => counts.Keys.Aggregate(
        0f, (seconds, id) => 
            seconds + TroopRule.HealingTime(Row(id).GetInt("train_time"), Row(id).GetFloat("time_cost_rate"),
                counts.GetInt(id)));

    /// <summary>
    /// Returns one of the counts, such as "hurt", for each type in a list of soldiers or traps. Leaves out types whose
    /// count is 0.
    /// </summary>
    public static List<ID_Count> GetCounts(JsonTree? list, string countKey) =>
    [
        .. (list ?? JsonTree.Empty).Keys.Select(id => new ID_Count(id, list!.GetInt($"{id}.{countKey}")))
            .Where(static kind => kind.count > 0),
    ];

    public static int GetTotalCount(JsonTree? list, string countKey) =>
        int.CreateSaturating(GetCounts(list, countKey).Sum(static kind => (long)kind.count));

    private static float TrainingTime(string id, int count) =>
        TroopRule.TrainingTime(Row(id).GetInt("train_time"), count, Buffs.GetTotalBuffValue(TrainingSpeedBuff));
}
