namespace Movra.Game;

// Converts the points of a unit's properties to rates, such as the chance to miss, using the table "formula".
public sealed partial class DamageObject
{
    public static RateRule Rates { get; } = new(static name => ConfigManager.formula?.GetFloat(name) ?? 0);

    public static float GetMissRate(float points) => Rates.Miss(points);

    public static float GetCriticalRate(float points) => Rates.Critical(points);

    public static float GetBloodAbsorbRate(float points) => Rates.BloodAbsorb(points);

    public static float GetHealOutputRate(float points) => Rates.HealOutput(points);

    public static float GetRageRecoverRate(float points) => Rates.RageRecover(points);

    public static float GetHpRecoverRate(float points, int level) => Rates.HpRecover(points, level);

    public static float GetAttackSpeedRate(float points) => Rates.Haste(points);

    /// <summary>Returns the seconds between two plain attacks.</summary>
    public static float GetAttackSpeed(float points) =>
        (1 - Rates.Haste(points)) * (ConfigManager.formula?.GetFloat("attack_speed_cd_max") ?? 0);
}
