/*
 * Checks combat formulas with numbers small enough to work out by hand. The constructor supplies
 * the formula table for every test; the tests then build units with chosen properties, call the
 * combat code directly and compare the results.
 */
namespace Movra.Game.Tests.Battle;

/// <summary>Tests the calculation and the display of a unit's combat values.</summary>
public class CombatValueTests : UnitFieldTest
{
    public CombatValueTests()
    {
        Files.Add("config/formula.json", """
            {"hp_rage_recover_second":2,"hp_auto_recover_factor_1":100,"hp_auto_recover_factor_2":25,"hp_auto_recover_factor_3":0.1,
             "hp_auto_recover_factor_4":2,"rage_auto_recover_factor_1":300,"heal_factor_1":100,"heal_factor_3":1,
             "miss_factor_1":100,"miss_factor_3":0.5,"attack_speed_factor_1":1000,"attack_speed_factor_2":2,"attack_speed_cd_max":2}
            """);
        // Drops tables that are already loaded, so the formulas are read from the file just added.
        ConfigManager.UnloadAll();
    }

    /// <summary>
    /// First case: 100 × 1.2 + 5 + 15 = 140 attack, and with the skill's own 0.2 a hit does 100 ×
    /// 1.4 + 20 = 160. At -1.5 the base part stops at 0 and only the flat 20 remains.
    /// </summary>
    [Theory]
    [InlineData(0.2f, 140, 160)]
    [InlineData(-1.5f, 20, 20)]
    public void Percentages_raise_only_the_base_value_and_a_skills_percentages_only_its_own_hits(float percentage,
        int attack,
        int damage)
    {
        var (unit, enemy) = (CreateUnit(true, 4, """{"n_cp_2":{"attack":5}}"""), CreateUnit(false, 5));
        var combat = unit.GetCombatController();
        var skill = combat.GetSkillProp("cut")!;
        skill.SetFloat("e_cp_p.attack", 0.2f);
        combat.GetEcpPercent().SetFloat("attack", percentage);
        combat.SetArtifactAddition(JsonTree.Parse("""{"add_cp":{"attack":15,"max_hp":-50},"n_cp":{"attack":900}}""")!);

        Assert.Equal((attack, Health), (combat.GetCombatProps().GetInt("attack"), combat.GetMaxHP()));
        Assert.Equal(damage,
            CombatController.DoDamage(enemy, DamageObject.GetDamageContext(AttackContext.Create(unit, skill)), 9)
                .value);
    }

    /// <summary>
    /// The rate is 1 + 100 / (100 + 300) = 1.25, so a gain of 10 adds 12.5. The sum is rounded, not
    /// the gain: 19.5 becomes 20 and 18.5 becomes 18. The result stays between 0 and 100.
    /// </summary>
    [Theory]
    [InlineData(7, 10, 20)]
    [InlineData(6, 10, 18)]
    [InlineData(95, 10, 100)]
    [InlineData(5, -10, 0)]
    public void Rage_gain_is_multiplied_by_its_rate_and_halves_are_rounded_to_even(int initialRage, int gain,
        int finalRage)
    {
        var combat =
            CreateUnit(true, 4,
                $$$"""{"initial_rage":{{{initialRage}}},"n_cp":{"max_rage":100,"rage_recover_value":100}}""")
                .GetCombatController();
        combat.AddRage(gain);
        Assert.Equal(finalRage, combat.GetRage());
    }

    [Fact]
    public void Health_is_restored_over_time_and_by_heals()
    {
        var unit = CreateUnit(true, 4, """
            {"level":2,"n_cp":{"max_hp":1000,"attack":100,"hp_recover_value":200,"heal_output":100,"heal_input":0.5,"skill_heal_add":20}}
            """);
        unit.GetPropController().SetInt("hp", 100);
        Run(3);
        Assert.Equal(200, HealthOf(unit));
        var healContext = HealObject.GetHealContext(AttackContext.Create(unit, JsonTree.Empty));
        // The range surrounds (100 × 1.8 + 20) × 1.5 × 1.5 = 450, with one 1.5 from heal_output
        // and one from heal_input.
        Assert.InRange(CombatController.DoHeal(unit, healContext, 1.8f)!.cureValue, 445, 454);
    }

    /// <summary>
    /// The enemy is 9 - 4 = 5 rows away. Two numbers are a minimum and a maximum; a single one is
    /// only a minimum.
    /// </summary>
    [Theory]
    [InlineData("[3,6]", "cut")]
    [InlineData("[3,4]", null)]
    [InlineData("[4]", "cut")]
    [InlineData("[6]", null)]
    public void A_long_range_skill_is_chosen_by_the_distance_to_the_enemy(string range, string? chosen)
    {
        var unit =
            CreateUnit(true, 4, $$"""{"skill":{"cut":{"is_bvr_skill":true,"bvr_skill_distance":{{range}} } } }""");
        CreateUnit(false, 9);
        Assert.Equal(chosen, unit.GetCombatController().SelectBvrSkill(5));
    }

    [Fact]
    public void Attribute_points_have_diminishing_returns()
    {
        // 0.5 × 300 / (300 + 100) = 0.375; doubling the points to 600 would give only about 0.43.
        Assert.Equal(0.375f, PropertyFormatMgr.GetPropRateByFloat("hit", 300, 1));
        Assert.Equal(0.2f, DamageObject.GetAttackSpeed(1000), 0.001f);
    }

    /// <summary>
    /// In the mode "int", a fraction such as 0.35 is shown as a percentage unless isWhole is set.
    /// </summary>
    [Theory]
    [InlineData(0.1234f, "percent", false, "12.34%")]
    [InlineData(2.5f, "second", false, "2.5s")]
    [InlineData(12.6f, "int", false, "13")]
    [InlineData(0.35f, "int", false, "35.00%")]
    [InlineData(0.35f, "int", true, "0")]
    [InlineData(1.26f, "f1", false, "1.3")]
    public void Values_are_formatted_by_their_mode(float value, string mode, bool isWhole, string text) =>
        Assert.Equal(text, PropertyFormatMgr.FormatZubPropValue(value, mode, isWhole));
}
