namespace Movra.Game;

// Values of buffs. A buff has a lasting part and parts that run for a while.
public partial class ZubBuffController
{
    private const string Lasting = "update_buff.";
    private const string Timed = "time_buff.";

    /// <summary>What runs of a buff now.</summary>
    public float GetTimeBuffValue(string buffKey)
    {
        var now = Now;
        var sum = 0f;
        foreach (var running in Store.GetSubJsonTreeList(Timed + buffKey))
            if (running.GetInt64("endTime") > now)
                sum += running.GetFloat("add");
        return sum;
    }

    /// <param name="target">What the buff applies to.</param>
    public float GetTimeBuffValue(int target, string Key) => GetTimeBuffValue($"{target}_{Key}");

    /// <summary>The lasting part of a buff.</summary>
    public float GetBuffValue(string buffKey) => Store.GetFloat(Lasting + buffKey);

    public int GetBuffValue2(string buffKey) => Store.GetInt(Lasting + buffKey);

    public void SetBuffValue(string buffKey, float v) => Store.SetFloat(Lasting + buffKey, v, false);

    public void SetBuffValue(string buffKey, int v) => Store.SetInt(Lasting + buffKey, v, false);

    public float GetTotalBuffValue(string buffKey) => GetTimeBuffValue(buffKey) + GetBuffValue(buffKey);

    /// <summary>When the first timed part of a buff ends or ended; 0 without one.</summary>
    public int GetTimeBuffEndTime(string buffKey) =>
        Store.GetSubJsonTreeList(Timed + buffKey) is [var first, ..] ? first.GetInt("endTime") : 0;

    /// <summary>How much faster a march to a cell is. Inside its own land an alliance marches faster.</summary>
    public float GetSPDMarchBuff(int k, int x, int y, string gid, string buff_name) =>
        GetTotalBuffValue(buff_name)
            + (buff_name == BuffKeys.SPD_MARCH && IsOwnLand(k, x, y, gid) ? GetBuffValue("10_u_spd_march") : 0);

    /// <summary>How much more monsters at a cell are hurt.</summary>
    public float GetAttackMonsterBuff(int k, int x, int y, string gid) =>
        GetTotalBuffValue(BuffKeys.DAMAGE_MONSTER)
            + (IsOwnLand(k, x, y, gid) ? GetBuffValue(BuffKeys.U_MONSTER_DAMAGE) : 0);

    /// <summary>What an effect of a building comes to. Only production is buffed, by the resource.</summary>
    public float GetBuildEffectValueWithBuff(string key, float value, string res_tager, bool round_to_int)
    {
        const string all = "10_RES_yield";
        var own = $"10_{res_tager}_yield";
        // Summed up in another order, the parts would round differently.
        if (key == "p_speed")
            value *= 1 + GetTimeBuffValue(own) + GetBuffValue(own) + GetTimeBuffValue(all) + GetBuffValue(all);
        return round_to_int ? MathF.Round(value) : value;
    }

    /// <summary>A buff that came with the login.</summary>
    public float GetLoginBuff(string key) =>
        Now < Store.GetInt($"login_buff.{key}.end_time") ? Store.GetFloat($"login_buff.{key}.add") : 0;

    public float GetGeniusBuffInfo(string key) => Store.GetFloat("buff_data.genius_add_rate." + key);

    /// <summary>Above 0 while the city can't be attacked.</summary>
    public float GetShieldTime() =>
        Math.Max(GetTimeBuffValue(BuffKeys.SHIELD), GetTimeBuffValue(BuffKeys.PEACE_CONDITION));

    /// <summary>How many buffs have a timed part that runs.</summary>
    public int GetTimeBuffCount() =>
        Store.GetSubJsonTree("time_buff")?.GetKeys().Count(key => GetTimeBuffValue(key) != 0) ?? 0;

    public static float CalAddBuffValue(float val, float buff_val) => BuffRule.Raised(val, buff_val);

    public static float CalSubBuffValue(float val, float buff_val) => BuffRule.Lowered(val, buff_val);

    /// <summary>Words a buff.</summary>
    /// <param name="format">Has its name for {0} and its value for {1}.</param>
    /// <param name="with_symbol">Gains have a plus.</param>
    public static string GetLocalizationKuvEffectFormat(string format, string key, float value, bool with_symbol) =>
        string.Format(
            CultureInfo.InvariantCulture, format, Localization.Get(key),
            (with_symbol && value > 0 ? "+" : "") + PropertyFormatMgr.FormatPropValue(key, value));

    private bool IsOwnLand(int k, int x, int y, string gid) => GlobalManager.IS_NEW_MAP && !string.IsNullOrEmpty(gid)
        && Object.GetUnionController().IsInUnionArea()
        && Object.GetWorldController().CheckGirdIsTerritoryExcludeInactivity(k, x, y, gid);
}
