namespace Movra.Game;

/// <summary>What the rows of soldiers and traps make of <see cref="TroopRule"/> for this player.</summary>
public static class TroopRules
{
    public const string TrainingSpeed = "10_spd_train", BatchSize = "10_train_scaling", HealingSpeed = "10_spd_treat";

    private const int SoldierKinds = 25;
    private const int Mage = 4;

    private static ZubBuffController Buffs => GlobalManager.main_actor!.GetZubBuffController();

    /// <summary>The row of a soldier or trap; empty for an unknown one.</summary>
    public static JsonTree Row(string id) => ConfigManager.GetConfig("soldier", id) ?? JsonTree.Empty;

    public static string Name(string id) => Localization.Get(Row(id).GetString("name"));

    /// <summary>What one costs before buffs.</summary>
    public static JsonTree Cost(string id) => Row(id).GetSubJsonTree("need_res", JsonTree.Empty);

    /// <summary>What a level of a building can do.</summary>
    public static JsonTree Effect(string build_id, int level) =>
        ZubCityController.GetBuildingCfg(build_id, level)?.GetSubJsonTree("effect") ?? JsonTree.Empty;

    /// <summary>The share for a bar: 0 of nothing, never more than all.</summary>
    public static float Ratio(float part, float whole) => whole > 0 ? Math.Clamp(part / whole, 0, 1) : 0;

    public static int Round(float value) => (int)MathF.Round(value);

    public static (int Attack, int Defence, int Life) Stats(string id)
    {
        var stats = Row(id).GetSubJsonTree("property", JsonTree.Empty);
        return (stats.GetInt("atk_p") + stats.GetInt("atk_m"), stats.GetInt("def_p") + stats.GetInt("def_m"),
            stats.GetInt("hp_max"));
    }

    public static int BatchLimit(JsonTree barracks, float buff) =>
        BuffRule.Room(barracks.GetInt("every_soldier_limit"), buff);

    public static int TrainingSeconds(string id, int count) => Round(TrainingTime(id, count));

    /// <summary>The seconds that items have to cover.</summary>
    public static int ItemSeconds(string id, int count) => TroopRule.ItemSeconds(TrainingTime(id, count));

    /// <summary>The best tier of each type that a level of barracks has reached. Mages aren't offered.</summary>
    public static List<string> ListedTiers(int level) =>
    [
        .. Enumerable.Range(1, SoldierKinds).Select(static number => $"S{number}")
            .Where(id => Row(id) is { IsEmpty: false } row && row.GetInt("up_need_buildlv") <= level
                && row.GetInt("type") != Mage)
            .GroupBy(static id => Row(id).GetInt("type"))
            .Select(static tiers => tiers.MaxBy(static id => Row(id).GetInt("up_need_buildlv"))!),
    ];

    /// <summary>The highest tier of a soldier's type that a barracks trains; null when it trains none.</summary>
    public static string? HighestTier(string id, JsonTree barracks) => barracks.GetStringList("soldier_id")
        .Where(other => Row(other).GetInt("type") == Row(id).GetInt("type"))
        .MaxBy(static other => Row(other).GetInt("grade"));

    /// <summary>What it costs to heal soldiers or to mend traps.</summary>
    /// <param name="whole">Makes a whole number of each kind's share.</param>
    public static JsonTree MendingCost(JsonTree counts, Func<float, int> whole)
    {
        var total = new JsonTree();
        foreach (var id in counts.Keys)
            foreach (var code in Cost(id).Keys)
                total[code] = total.GetInt(code) + whole(
                    TroopRule.MendingCost(Cost(id).GetInt(code), Row(id).GetFloat("heal_cost_rate"),
                        counts.GetInt(id)));
        return total;
    }

    /// <summary>The seconds that healing or mending takes, before buffs.</summary>
    public static float MendingTime(JsonTree counts) => counts.Keys.Aggregate(
        0f, (seconds, id) => 
            seconds + TroopRule.MendingTime(Row(id).GetInt("train_time"), Row(id).GetFloat("time_cost_rate"),
                counts.GetInt(id)));

    /// <summary>The kinds of a list of soldiers or traps that have any of a count, such as "hurt".</summary>
    public static List<ID_Count> CountsOf(JsonTree? list, string count) =>
    [
        .. (list ?? JsonTree.Empty).Keys.Select(id => new ID_Count(id, list!.GetInt($"{id}.{count}")))
            .Where(static kind => kind.count > 0),
    ];

    public static int Total(JsonTree? list, string count) =>
        int.CreateSaturating(CountsOf(list, count).Sum(static kind => (long)kind.count));

    private static float TrainingTime(string id, int count) =>
        TroopRule.TrainingTime(Row(id).GetInt("train_time"), count, Buffs.GetTotalBuffValue(TrainingSpeed));
}
