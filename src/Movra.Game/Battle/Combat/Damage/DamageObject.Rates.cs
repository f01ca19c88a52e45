namespace Movra.Game;

// Points become rates by curves that level off. Their constants are in the table "formula".
public sealed partial class DamageObject
{
    private const float MostHaste = 0.9f;

    public static float GetMissRate(float points) => Curve(points, Factor("miss_factor_1")) * Factor("miss_factor_3");

    public static float GetCriticalRate(float points) =>
        Curve(points, Factor("critical_attack_factor_1")) * Factor("critical_attack_factor_3");

    public static float GetBloodAbsorbRate(float points) =>
        Curve(points, Factor("blood_absorb_factor_1")) * Factor("blood_absorb_factor_3");

    public static float GetHealOutputRate(float points) => Curve(points, Factor("heal_factor_1")) * Factor("heal_factor_3");

    public static float GetRageRecoverRate(float points) => Curve(points, Factor("rage_auto_recover_factor_1"));

    /// <summary>The share of full health that comes back at a time. Higher levels need more points for it.</summary>
    public static float GetHpRecoverRate(float points, int level) => Factor("hp_auto_recover_factor_3") * Curve(points,
        Factor("hp_auto_recover_factor_1") + Factor("hp_auto_recover_factor_2") * MathF.Pow(level, Factor("hp_auto_recover_factor_4")));

    public static float GetAttackSpeedRate(float points) =>
        Math.Clamp(Curve(points, Factor("attack_speed_factor_1")) * Factor("attack_speed_factor_2"), 0, MostHaste);

    /// <summary>The seconds from one plain attack to the next.</summary>
    public static float GetAttackSpeed(float points) => (1 - GetAttackSpeedRate(points)) * Factor("attack_speed_cd_max");

    private static float Curve(float points, float half) => points == 0 ? 0 : points / (half + points);

    private static float Factor(string name) => ConfigManager.formula?.GetFloat(name) ?? 0;
}
