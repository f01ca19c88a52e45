namespace Movra.Game;

// Which properties are shown, and the rates that their points stand for.
public static partial class PropertyFormatMgr
{
    public static bool IsShowProp(string propName, bool isGrowProp) =>
        ConfigManager.GetConfig("property_desc", propName)?.GetBool(isGrowProp ? "grow_hide" : "hide") == false;

    public static bool IsShowDetail(string type) => ConfigManager.GetConfig("property_desc", type) is { } row
        && (row.GetFloat("combat_power_conversion") != 0 || type == "attack_speed");

    public static void SortPropNameList(List<string>? names) => names?.Sort(static (a, b) => PlaceOf(a).CompareTo(PlaceOf(b)));

    /// <summary>The rate of a property in words; empty where none is shown. Haste is told as the seconds between blows.</summary>
    public static string GetPropRate(string propName, float val, int level)
    {
        if (ConfigManager.GetConfig("property_desc", propName) is not { } row || !row.GetBool("is_show_prop_rate"))
            return "";
        var rate = GetPropRateByFloat(propName, val, level);
        return FormatPropValue(
            propName == "attack_speed" ? (1 - rate) * Factor("attack_speed_cd_max") : rate, row.GetString("prop_rate_display_format"));
    }

    public static float GetPropRateByFloat(string propName, float val, int level)
    {
        switch (propName)
        {
            case "hit" or "miss":
                return Curve("miss_factor_1") * Factor("miss_factor_3");
            case "attack_speed":
                return Math.Clamp(Curve("attack_speed_factor_1") * Factor("attack_speed_factor_2"), 0, 0.9f);
            case "critical_attack" or "re_crit":
                return Curve("critical_attack_factor_1") * Factor("critical_attack_factor_3");
            case "blood_absorb" or "re_blood":
                return Curve("blood_absorb_factor_1") * Factor("blood_absorb_factor_3");
            case "heal_output":
                return Curve("heal_factor_1") * Factor("heal_factor_3");
            case "rage_recover_value":
                return Curve("rage_auto_recover_factor_1");
            case "hp_recover_value":
                return Factor("hp_auto_recover_factor_3") * Curve(
                    "hp_auto_recover_factor_1", Factor("hp_auto_recover_factor_2") * MathF.Pow(level, Factor("hp_auto_recover_factor_4")));
            default:
                GlobalManager.LogException(new ArgumentException(propName + " prop no support show rate"));
                return 0;
        }

        float Curve(string half, float more = 0) => val == 0 ? 0 : val / (Factor(half) + val + more);
    }

    private static float Factor(string name) => ConfigManager.formula?.GetFloat(name) ?? 0;

    private static int PlaceOf(string name) => ConfigManager.GetConfig("property_desc", name)?.GetInt("sort") ?? int.MaxValue;
}
