namespace Movra.Game;

// The lord's level, stamina and energy.
public partial class MainActorController
{
    public const int MaxStamina = RecoveryRule.MaxStamina;

    private const string EnergyPath = "last_energy", StaminaPath = "stamina";

    /// <summary>The highest level so far, used to detect when the lord reaches a new one.</summary>
    private int m_lordLv;

    /// <summary>Whether the level-up screen still has to be shown for a new level.</summary>
    [NotInTemplate]
    public bool needShowLvUp { get; set; }

    public int level => Store.GetInt("lord.lv");
    public int lordLv => level;
    public int exp => Store.GetInt("lord.exp");
    public int maxLv =>
        int.Parse(ConfigManager.Table("lord_exp").GetKeys().LastOrDefault("0"), CultureInfo.InvariantCulture);

    /// <summary>The experience needed to get from the start of the current level to the next.</summary>
    public int maxExp => GetExpOfLevel(level + 1) - GetExpOfLevel(level);

    /// <summary>The experience beyond the amount at which the highest level begins.</summary>
    public int Over_exp => Math.Max(0, exp - GetExpOfLevel(ConfigManager.Table("lord_exp").Count));

    public int stamina => CalcStamina();

    private static int StaminaInterval => ConfigManager.Row("lord_power", "PW").GetInt("time");

    private static int EnergyInterval => RecoveryRule.SecondsPerEnergy / Math.Max(1, RuleTable.GetInt("time_recover"));

    private (long Amount, long Since) Stamina =>
        RecoveryRule.CalculateCurrent(Now, Store.GetInt(StaminaPath), Store.GetInt("re_st"), StaminaInterval,
            MaxStamina);

    private (long Amount, long Since) Energy => RecoveryRule.CalculateCurrent(
        Now, Store.GetInt(EnergyPath, a_power), Store.GetInt("last_energy_time", Store.GetInt("a_power_t")),
        EnergyInterval, maxEnergy);

    /// <summary>How many times the player has bought stamina today.</summary>
    public int p_i_num => Store.GetInt("user_info.p_i_num");

    public int a_power => Store.GetInt("a_power");

    /// <summary>The amount up to which energy recovers over time.</summary>
    public int maxEnergy =>
        RuleTable.GetInt("base_energy") + (int)Object.GetZubBuffController().GetBuffValue("10_limit_energy");

    /// <summary>
    /// The energy up to which items can be used without a warning, and surplus experience can be converted.
    /// </summary>
    public int UseItemEnergy => RuleTable.GetInt("use_item_energy");

    /// <summary>
    /// The current energy, including what has recovered since the last update. Items can raise it above the limit.
    /// </summary>
    public int energy => (int)Energy.Amount;

    private static JsonTree RuleTable => ConfigManager.Table("kelda_rule");

    /// <summary>Returns the experience at which a level begins, or 0 if there is no such level.</summary>
    public static int GetExpOfLevel(int level) => ConfigManager.Table("lord_exp").GetInt($"{level}");

    /// <summary>Returns the level of a lord with the given experience.</summary>
    public static int GetLevelForExp(int exp)
    {
        var levels = ConfigManager.Table("lord_exp");
        return LevelRule.LevelAt(
            exp, levels.Keys.Select(key => (int.Parse(key, CultureInfo.InvariantCulture), levels.GetInt64(key))));
    }

    /// <summary>Returns the current stamina, including what has recovered since the last update.</summary>
    public int CalcStamina() => (int)Stamina.Amount;

    public bool IsStaminaEnough(int needStamina) => CalcStamina() >= needStamina;

    public void SetStamina(int stamina, int lastRefreshTime) =>
        Store.UpdatePropertySet(new JsonTree { ["stamina"] = stamina, ["re_st"] = lastRefreshTime });

    public void SetLordLevel(int level) => Store.UpdatePropertySet(new JsonTree { ["lord.lv"] = level });

    /// <summary>Sets the level to match the experience.</summary>
    public void UpdateLordLv()
    {
        if (GetLevelForExp(exp) is var reached && reached != level)
            SetLordLevel(reached);
    }

    public void LordLevelUp() => UILordLevelUp.Show();

    /// <summary>Shows the level-up screen if the lord has reached a new level since it was last shown.</summary>
    public void ShowPendingLevelUp()
    {
        if (!needShowLvUp)
            return;
        needShowLvUp = false;
        LordLevelUp();
    }

    private void StartLevelUpdates()
    {
        m_lordLv = level;
        Store.SetPropertyChangeEventListener("lord.lv", this, _ => OnLevelChanged());
        Store.SetPropertyChangeEventListener("lord.exp", this, _ => UpdateLordLv());
    }

    /// <summary>
    /// Fires a change event whenever some energy or stamina has recovered, so that open screens stay up to date.
    /// </summary>
    private void StartRecoveryUpdates()
    {
        NotifyOnRecovery(EnergyPath, () => Energy, EnergyInterval, () => maxEnergy);
        NotifyOnRecovery(StaminaPath, () => Stamina, StaminaInterval, static () => MaxStamina);
    }

    private void NotifyOnRecovery(string path, Func<(long Amount, long Since)> current, int interval, Func<int> limit)
    {
        Store.SetPropertyChangeEventListener(path, this, _ => ScheduleNext());
        ScheduleNext();

        void ScheduleNext()
        {
            if (interval > 0 && current() is var (amount, since) && amount < limit())
                TimerMgr.instance.SetEndTimeTimer(
                    this, path, (int)since + interval, () => Store.FirePropertyChangeEvent(path));
        }
    }

    private void OnLevelChanged()
    {
        if (level <= m_lordLv)
            return;
        m_lordLv = level;
        needShowLvUp = true;
        if (GlobalManager.instance.currentState?.name == "City")
            ShowPendingLevelUp();
    }
}
