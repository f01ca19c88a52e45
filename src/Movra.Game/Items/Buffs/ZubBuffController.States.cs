namespace Movra.Game;

// War fever, the peace shield, and how many buffs the city has.
public partial class ZubBuffController
{
    private const int GloryWonder = 4;
    private const int Day = 86400;

    /// <summary>Set when the player has confirmed an attack that brings the war fever.</summary>
    public const string DONT_REMIND_FLAG = "DONT_REMIND_FLAG";

    /// <summary>Set when he never wants to be asked again.</summary>
    public const string DONT_REMIND_FLAG_FORVER = "DONT_REMIND_FLAG_FORVER";

    /// <summary>Whether the lord has just attacked others and can't hide behind a shield.</summary>
    public bool IsWarFeverState() => Store.GetInt("crazy_endtime") is not 0 and var end && end > Now;

    /// <summary>The seconds between now and the end of the war fever, on either side of it.</summary>
    public int GetWarFeverCountDown() => SecondsTo(Store.GetInt("crazy_endtime"));

    public int GetWarFeverTotalSceonds() => Store.GetInt("crazy_total_time");

    /// <summary>Whether the peace shield is up.</summary>
    public bool IsPeaceState() => GetTimeBuffValue(BuffKeys.PEACE_CONDITION) > 0;

    public int GetPeaceStateCountDown() => SecondsTo(GetTimeBuffEndTime(BuffKeys.PEACE_CONDITION));

    /// <summary>The seconds until the shield can be raised again.</summary>
    public int GetPeaceStateCdSeconds() => Math.Max(0, Store.GetInt("peace_cd") is not 0 and var end ? end - Now : 0);

    public int GetPeaceBuffTimeTotalTime() =>
        ConfigManager.GetConfig("peace_buff")?.GetInt("peace_time.buff_time") ?? 0;

    public bool IsBattleWithin24Hours() =>
        Store.GetInt("attack_start_time") is not 0 and var start && SecondsTo(start) < Day;

    /// <summary>Whether the player wants to be warned of the war fever.</summary>
    public bool IsNeedPopupTip() => PlayerPrefsManager.GetInt(DONT_REMIND_FLAG_FORVER, 0) == 0;

    /// <summary>The shield is down before its time and has to rest.</summary>
    public void RemovePeaceState() => Store.UpdatePropertySet(new JsonTree
    {
        [Timed + BuffKeys.PEACE_CONDITION] = new JsonTree(),
        ["peace_cd"] = Now + (ConfigManager.GetConfig("kelda_rule")?.GetInt("peace_cd") ?? 0),
    });

    /// <summary>The number on the badge of the city's buffs.</summary>
    public int GetCityBuffCount()
    {
        var now = Now;
        var count = mainCityBuffInfo.Values.Count(buff => buff is JsonTree running && running.GetInt("endTime") > now);
        count += (IsWarFeverState() ? 1 : 0) + (IsPeaceState() ? 1 : 0);
        if (GlobalManager.SELF_IN_ANCIENT && Store.GetSubJsonTree("ancientView.donateView") is { } donations)
            count += DonationBuffs(donations.GetInt("state"));
        return count
            + Store.GetSubJsonTreeList("mainCityBuff.AncientKingdomBuff").Sum(wonder => GetEffects2(wonder).Count);
    }

    /// <summary>What a wonder of the ancient kingdom gives its holder: a tree with one buff for each effect.</summary>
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

    private static int DonationBuffs(int state) => (ConfigManager.GetConfig("ancient_unity") ?? JsonTree.Empty)
        .Where(stage => int.TryParse(stage.Key, CultureInfo.InvariantCulture, out var number) && number < state)
        .Select(stage => stage.Value).OfType<JsonTree>()
        .Sum(stage => stage.Values.Count(entry => entry is JsonTree buff && buff.ContainsKey("effect")));

    private static int SecondsTo(int time) => time == 0 ? 0 : Math.Abs(time - Now);
}
