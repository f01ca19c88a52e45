namespace Movra.Game;

// War fever, the peace shield and the number of active city buffs.
public partial class ZubBuffController
{
    private const int GloryWonder = 4;
    private const int SecondsPerDay = 86400;

    /// <summary>
    /// The key of a device setting for the confirmation of an attack that causes war fever. This client doesn't use it.
    /// </summary>
    public const string DONT_REMIND_FLAG = "DONT_REMIND_FLAG";

    /// <summary>
    /// The key of the device setting that is 1 if the player doesn't want to be warned of war fever any more.
    /// </summary>
    public const string DONT_REMIND_FLAG_FORVER = "DONT_REMIND_FLAG_FORVER";

    /// <summary>Returns whether the lord is in war fever, which is caused by attacking other players.</summary>
    public bool IsWarFeverState() => Store.GetInt("crazy_endtime") is not 0 and var end && end > Now;

    /// <summary>Returns the seconds until the war fever ends or, if it is over, since it ended.</summary>
    public int GetWarFeverCountDown() => GetSecondsFromNow(Store.GetInt("crazy_endtime"));

    public int GetWarFeverTotalSceonds() => Store.GetInt("crazy_total_time");

    /// <summary>Whether the peace shield is up.</summary>
    public bool IsPeaceState() => GetTimeBuffValue(BuffKeys.PEACE_CONDITION) > 0;

    public int GetPeaceStateCountDown() => GetSecondsFromNow(GetTimeBuffEndTime(BuffKeys.PEACE_CONDITION));

    /// <summary>Returns the seconds until the shield can be raised again.</summary>
    public int GetPeaceStateCdSeconds() => Math.Max(0, Store.GetInt("peace_cd") is not 0 and var end ? end - Now : 0);

    public int GetPeaceBuffTimeTotalTime() =>
        ConfigManager.GetConfig("peace_buff")?.GetInt("peace_time.buff_time") ?? 0;

    public bool IsBattleWithin24Hours() =>
        Store.GetInt("attack_start_time") is not 0 and var start && GetSecondsFromNow(start) < SecondsPerDay;

    /// <summary>Returns whether to warn the player before an attack that causes war fever.</summary>
    public bool IsNeedPopupTip() => PlayerPrefsManager.GetInt(DONT_REMIND_FLAG_FORVER, 0) == 0;

    /// <summary>
    /// Removes the peace shield from the property store and starts the waiting time until the next shield.
    /// </summary>
    public void RemovePeaceState() => Store.UpdatePropertySet(new JsonTree
    {
        [TimedPath + BuffKeys.PEACE_CONDITION] = new JsonTree(),
        ["peace_cd"] = Now + (ConfigManager.GetConfig("kelda_rule")?.GetInt("peace_cd") ?? 0),
    });

    /// <summary>Returns the number on the badge of the city's buffs.</summary>
    public int GetCityBuffCount()
    {
        var now = Now;
        var count = mainCityBuffInfo.Values.Count(buff => buff is JsonTree running && running.GetInt("endTime") > now);
        count += (IsWarFeverState() ? 1 : 0) + (IsPeaceState() ? 1 : 0);
        if (GlobalManager.SELF_IN_ANCIENT)
            count += CountDonationBuffs(Object.GetWorldController().RebuildingStage);
        return count
            + Store.GetSubJsonTreeList("mainCityBuff.AncientKingdomBuff").Sum(wonder => GetEffects2(wonder).Count);
    }

    /// <summary>
    /// Returns the effects that a wonder of the ancient kingdom grants its holder. Each tree contains one effect.
    /// </summary>
    public static List<JsonTree> GetEffects2(JsonTree data)
    {
        var wonder = data.GetString("wonderId");
        var row = ConfigManager.GetConfig("kelda_wonder_coordinate", wonder)
            ?? ConfigManager.GetConfig("ancient_wonder_coordinate", wonder);
        if (row?.GetInt("type") != GloryWonder || data.GetString("uniqueId").Split('_') is not [_, var temple]
            || WorldController.GetTempleBuff(ConfigManager.GetConfig("temple_buff"),
                temple) is not { IsEmpty: false } buff)
            return [];
        return [.. (buff.GetSubJsonTree("effect_show") ?? JsonTree.Empty)
            .Select(effect => new JsonTree { [$"{buff.GetString("target_f")}_{effect.Key}"] = effect.Value })];
    }

    private static int CountDonationBuffs(int state) => (ConfigManager.GetConfig("ancient_unity") ?? JsonTree.Empty)
        .Where(stage =>
            int.TryParse(stage.Key, CultureInfo.InvariantCulture, out var stageNumber) && stageNumber < state)
        .Select(stage => stage.Value).OfType<JsonTree>()
        .Sum(stage => stage.Values.Count(entry => entry is JsonTree buff && buff.ContainsKey("effect")));

    private static int GetSecondsFromNow(int time) => time == 0 ? 0 : Math.Abs(time - Now);
}
