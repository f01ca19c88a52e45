namespace Movra.Game;

// Values of buffs. A buff has a permanent part, and timed parts that expire.
public partial class ZubBuffController
{
    private const string PermanentPath = "update_buff.";
    private const string TimedPath = "time_buff.";

    /// <summary>Returns the sum of a buff's timed parts that haven't expired.</summary>
    public float GetTimeBuffValue(string buffKey)
    {
        var now = Now;
        var sum = 0f;
        foreach (var running in Store.GetSubJsonTreeList(TimedPath + buffKey))
            if (running.GetInt64("endTime") > now)
                sum += running.GetFloat("add");
        return sum;
    }

    /// <param name="target">The number of the target that the buff applies to, such as 10 for the city.</param>
    public float GetTimeBuffValue(int target, string Key) => GetTimeBuffValue($"{target}_{Key}");

    /// <summary>Returns the permanent part of a buff.</summary>
    public float GetBuffValue(string buffKey) => Store.GetFloat(PermanentPath + buffKey);

    /// <summary>Returns the permanent part of a buff as a whole number.</summary>
    public int GetBuffValue2(string buffKey) => Store.GetInt(PermanentPath + buffKey);

    public void SetBuffValue(string buffKey, float v) => Store.SetFloat(PermanentPath + buffKey, v, false);

    public void SetBuffValue(string buffKey, int v) => Store.SetInt(PermanentPath + buffKey, v, false);

    public float GetTotalBuffValue(string buffKey) => GetTimeBuffValue(buffKey) + GetBuffValue(buffKey);

    /// <summary>
    /// Returns the end time of a buff's first timed part, which may be in the past, or 0 if there is none.
    /// </summary>
    public int GetTimeBuffEndTime(string buffKey) =>
        Store.GetSubJsonTreeList(TimedPath + buffKey) is [var first, ..] ? first.GetInt("endTime") : 0;

    /// <summary>
    /// Returns the speed bonus for a march to a map cell. If the buff is <see cref="BuffKeys.SPD_MARCH"/>, the bonus is
    /// higher inside the alliance's own territory.
    /// </summary>
    public float GetSPDMarchBuff(int kingdom, int x, int y, string gid, string buff_name) =>
        GetTotalBuffValue(buff_name)
            + (buff_name == BuffKeys.SPD_MARCH && IsInOwnTerritory(kingdom, x, y, gid)
                ? GetBuffValue("10_u_spd_march") : 0);

    /// <summary>
    /// Returns the damage bonus against monsters at a map cell. It is higher inside the alliance's own territory.
    /// </summary>
    public float GetAttackMonsterBuff(int kingdom, int x, int y, string gid) =>
        GetTotalBuffValue(BuffKeys.DAMAGE_MONSTER)
            + (IsInOwnTerritory(kingdom, x, y, gid) ? GetBuffValue(BuffKeys.U_MONSTER_DAMAGE) : 0);

    /// <summary>Returns the value of a building's effect. Buffs are only included for the key "p_speed".</summary>
    public float GetBuildEffectValueWithBuff(string key, float value, string res_tager, bool round_to_int)
    {
        const string allYields = "10_RES_yield";
        var resourceYield = $"10_{res_tager}_yield";
        // The order of the summands matters, because another order would round differently.
        if (key == "p_speed")
            value *= 1 + GetTimeBuffValue(resourceYield) + GetBuffValue(resourceYield) + GetTimeBuffValue(
                allYields) + GetBuffValue(allYields);
        return round_to_int ? MathF.Round(value) : value;
    }

    /// <summary>Returns the value of a buff granted at login, or 0 if it has expired.</summary>
    public float GetLoginBuff(string key) =>
        Now < Store.GetInt($"login_buff.{key}.end_time") ? Store.GetFloat($"login_buff.{key}.add") : 0;

    public float GetGeniusBuffInfo(string key) => Store.GetFloat("buff_data.genius_add_rate." + key);

    /// <summary>Returns a value above 0 while the city is protected from attacks.</summary>
    public float GetShieldTime() =>
        Math.Max(GetTimeBuffValue(BuffKeys.SHIELD), GetTimeBuffValue(BuffKeys.PEACE_CONDITION));

    /// <summary>Returns the number of buffs that have a running timed part.</summary>
    public int GetTimeBuffCount() =>
        Store.GetSubJsonTree("time_buff")?.GetKeys().Count(key => GetTimeBuffValue(key) != 0) ?? 0;

    public static float CalAddBuffValue(float val, float buff_val) => BuffRule.Increase(val, buff_val);

    public static float CalSubBuffValue(float val, float buff_val) => BuffRule.Reduce(val, buff_val);

    /// <summary>Returns a text that describes a buff.</summary>
    /// <param name="format">A format string with {0} for the buff's name and {1} for its value.</param>
    /// <param name="with_symbol">Whether positive values have a plus sign.</param>
    public static string GetLocalizationKuvEffectFormat(string format, string key, float value, bool with_symbol) =>
        string.Format(
            CultureInfo.InvariantCulture, format, Localization.Get(key),
            (with_symbol && value > 0 ? "+" : "") + PropertyFormatMgr.FormatPropValue(key, value));

    private bool IsInOwnTerritory(int kingdom, int x, int y, string gid) =>
        GlobalManager.IS_NEW_MAP && !string.IsNullOrEmpty(gid)
        && Object.GetUnionController().IsInUnionArea()
        && Object.GetWorldController().CheckGirdIsTerritoryExcludeInactivity(kingdom, x, y, gid);
}
