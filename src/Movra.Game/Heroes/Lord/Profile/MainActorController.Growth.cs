namespace Movra.Game;

// Level, stamina and energy.
public partial class MainActorController
{
    public const int MaxStamina = RecoveryRule.MaxStamina;

    private const string EnergyPath = "last_energy", StaminaPath = "stamina";

    /// <summary>The highest level seen since the start.</summary>
    private int m_lordLv;

    /// <summary>A new level has not been celebrated yet.</summary>
    [NotInTemplate]
    public bool needShowLvUp { get; set; }

    public int level => Store.GetInt("lord.lv");
    public int lordLv => level;
    public int exp => Store.GetInt("lord.exp");
    public int maxLv =>
        int.Parse(ConfigManager.Table("lord_exp").GetKeys().LastOrDefault("0"), CultureInfo.InvariantCulture);

    /// <summary>The experience that the present level spans.</summary>
    public int maxExp => ExpOfLevel(level + 1) - ExpOfLevel(level);

    /// <summary>Experience beyond the highest level.</summary>
    public int Over_exp => Math.Max(0, exp - ExpOfLevel(ConfigManager.Table("lord_exp").Count));

    public int stamina => CalcStamina();

    private static int StaminaStep => ConfigManager.Row("lord_power", "PW").GetInt("time");

    private static int EnergyStep => RecoveryRule.EnergyInterval / Math.Max(1, Rules.GetInt("time_recover"));

    private (long Amount, long Since) Stamina =>
        RecoveryRule.At(Now, Store.GetInt(StaminaPath), Store.GetInt("re_st"), StaminaStep, MaxStamina);

    private (long Amount, long Since) Energy => RecoveryRule.At(
        Now, Store.GetInt(EnergyPath, a_power), Store.GetInt("last_energy_time", Store.GetInt("a_power_t")),
        EnergyStep, maxEnergy);

    /// <summary>How often stamina was bought today.</summary>
    public int p_i_num => Store.GetInt("user_info.p_i_num");

    public int a_power => Store.GetInt("a_power");

    /// <summary>Up to here energy comes back by itself.</summary>
    public int maxEnergy =>
        Rules.GetInt("base_energy") + (int)Object.GetZubBuffController().GetBuffValue("10_limit_energy");

    /// <summary>From here on the player is warned before he fills up more.</summary>
    public int UseItemEnergy => Rules.GetInt("use_item_energy");

    /// <summary>What the server last told of, and what has come back since. What items add above the limit stays.</summary>
    public int energy => (int)Energy.Amount;

    private static JsonTree Rules => ConfigManager.Table("kelda_rule");

    /// <summary>The experience at which a level begins; 0 for one that doesn't exist.</summary>
    public static int ExpOfLevel(int level) => ConfigManager.Table("lord_exp").GetInt($"{level}");

    /// <summary>The level of a lord with some experience.</summary>
    public static int LevelAt(int exp)
    {
        var levels = ConfigManager.Table("lord_exp");
        return LevelRule.Reached(
            exp, levels.Keys.Select(key => (int.Parse(key, CultureInfo.InvariantCulture), levels.GetInt64(key))));
    }

    /// <summary>As <see cref="energy"/>.</summary>
    public int CalcStamina() => (int)Stamina.Amount;

    public bool IsStaminaEnough(int needStamina) => CalcStamina() >= needStamina;

    public void SetStamina(int stamina, int lastRefreshTime) =>
        Store.UpdatePropertySet(new JsonTree { ["stamina"] = stamina, ["re_st"] = lastRefreshTime });

    public void SetLordLevel(int level) => Store.UpdatePropertySet(new JsonTree { ["lord.lv"] = level });

    /// <summary>Brings the level in step with the experience.</summary>
    public void UpdateLordLv()
    {
        if (LevelAt(exp) is var reached && reached != level)
            SetLordLevel(reached);
    }

    public void LordLevelUp() => UILordLevelUp.Show();

    /// <summary>Celebrates a level that was reached where that couldn't be done.</summary>
    public void ShowPendingLevelUp()
    {
        if (!needShowLvUp)
            return;
        needShowLvUp = false;
        LordLevelUp();
    }

    private void WatchLevel()
    {
        m_lordLv = level;
        Store.SetPropertyChangeEventListener("lord.lv", this, _ => OnLevelChanged());
        Store.SetPropertyChangeEventListener("lord.exp", this, _ => UpdateLordLv());
    }

    /// <summary>What comes back by itself is told of as a change, so that open screens follow it.</summary>
    private void WatchRecovery()
    {
        Follow(EnergyPath, () => Energy, EnergyStep, () => maxEnergy);
        Follow(StaminaPath, () => Stamina, StaminaStep, static () => MaxStamina);
    }

    private void Follow(string path, Func<(long Amount, long Since)> current, int step, Func<int> limit)
    {
        Store.SetPropertyChangeEventListener(path, this, _ => AwaitNext());
        AwaitNext();

        void AwaitNext()
        {
            if (step > 0 && current() is var (amount, since) && amount < limit())
                TimerMgr.instance.SetEndTimeTimer(
                    this, path, (int)since + step, () => Store.FirePropertyChangeEvent(path));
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
