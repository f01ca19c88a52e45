/*
 * Runs one configurable skill, s, through small duels between units named by letters. Tests give
 * SetUpDuel the columns of s and, where needed, those of the effect e, then drive the duel with
 * RunScript, whose steps cast, hit, stun, set health or let time pass. RunScript returns a text of
 * unit values to compare with the expected outcome; other checks ask the controllers directly.
 * SetUpDuel has to run before units such as A are looked up.
 */
namespace Movra.Game.Tests.Battle;

public class SkillTests : DuelTest
{
    private const string AttachesMark = "'target_effect':{'1':{'id':'mark'}},";
    private const string Passive = "'skill_type':4,'target_type':2,'target_camp':1,'target_count':0,";

    private CombatController Combat => this['A'].GetCombatController();

    /// <summary>
    /// The numbers follow from health 1000 and attack 100, to which the mark adds 5. With three
    /// execute_depth entries and B targeted twice, six hits of 100 leave B at 400; the mark begins
    /// at 0.1 s, too late to raise them. Hits at 0 s and 1 s leave B at 800, but a stun after 0.3 s
    /// stops the second and B keeps 900. In the last row F hits for 110 while A has 300, and for
    /// 105 once A has 500.
    /// </summary>
    [Theory]
    [InlineData("'skill_effect_id':['half'],", "mark on A, s at B, A hits C", "A attack 105, B 845, C 895")]
    [InlineData("'execute_depth':[1,1,1],'self_effect':{'1':{'id':'mark','begin_time':0.1}},", "s at BB, wait 0.2",
        "A attack 105, B 400")]
    [InlineData("'execute_depth':[1,1],'execute_begin_time':[0,1]," + AttachesMark, "s at B", "B 900 attack 105")]
    [InlineData("'execute_depth':[1,1],'execute_begin_time':[0,1],", "cast, wait 2", "B 800")]
    [InlineData("'execute_depth':[1,1],'execute_begin_time':[0,1],", "cast, wait 0.3, stun on A, wait 2",
        "A Dizzy, B 900")]
    [InlineData("'small_target_range':[2],", "s at B", "B 900, C 900")]
    [InlineData("'damage_type':5,'execute_depth':[9],", "F has 950, s at FB", "B 900")]
    [InlineData("'attack_type':'fly','execute_fx':{'1':{'id':'bolt','target_type':2}},", "s at B, wait 1", "B 900")]
    [InlineData("'attack_type':'fly','execute_fx':{'1':{'id':'bolt','target_type':2},'2':{'id':'arrow','target_type':2}},",
        "s at BBB, wait 1", "B 700")]
    [InlineData(
        "'attack_type':'fly_collider','execute_fx':{'1':{'id':'wave','target_type':4}},'small_target_range':[1],"
            + "'small_target_effect_ids':['mark'],",
        "s at B, wait 1", "B 900, C 900 attack 105")]
    [InlineData("'attack_type':'fall','execute_fx':{'1':{'id':'meteor','target_type':7}},'small_target_range':[2],",
        "s at C, wait 1",
        "B 900, C 900")]
    [InlineData("'attack_type':'chain','execute_fx':{'1':{'id':'lightning'}},", "s at BC, wait 2", "B 900, C 900")]
    [InlineData(Passive + AttachesMark + "'skill_condition_type':'state',", "begin", "F attack 105")]
    [InlineData(Passive + AttachesMark
        + "'skill_condition_type':'hp_condition_state','hp_condition_type':-1,'hp_condition_percent':0.5,",
        "begin, A has 400, A has 300, F hits B, A has 500, F hits C", "A 500, F attack 105, B 890, C 895")]
    public void A_skills_columns_have_the_expected_outcome(string columns, string script, string outcome)
    {
        SetUpDuel(columns);
        Assert.Equal(outcome, RunScript(script));
        // The outcome is already taken, so these two seconds only let attacks still under way
        // finish before the list of attacks must be empty.
        Run(2);
        Assert.Empty(AttackMgr.instance.attackCtrls);
        Assert.Empty(LoggedErrors);
    }

    /// <summary>
    /// After a cast, s is not ready at 1 s but is at 2 s. With skill_type 2 and cd 3 it also has to
    /// wait 3 s from the start of the duel. With a limit of half health, a drop to 400 makes s
    /// ready, but after a cast a further drop to 300 does not, as A was below the limit all along.
    /// </summary>
    [Theory]
    [InlineData("", "cast, wait 1", false)]
    [InlineData("", "cast, wait 2", true)]
    [InlineData("'skill_type':2,'cd':3,", "wait 2", false)]
    [InlineData("'skill_type':2,'cd':3,", "wait 3", true)]
    [InlineData("'skill_type':3,", "wait 1", false)]
    [InlineData("'condition_state':'Move',", "wait 1", false)]
    [InlineData("'skill_condition_type':'hp_condition_action','hp_condition_type':-1,'hp_condition_percent':0.5,",
        "A has 400", true)]
    [InlineData("'skill_condition_type':'hp_condition_action','hp_condition_type':-1,'hp_condition_percent':0.5,",
        "A has 400, cast, wait 3, A has 300", false)]
    [InlineData("'skill_condition_type':'take_soul_condition_action','condition_effect_id':'e',", "wait 1", false)]
    [InlineData("'skill_condition_type':'take_soul_condition_action','condition_effect_id':'e',", "corpse", true)]
    public void A_skill_is_ready_when_its_conditions_hold(string columns, string script, bool isReady)
    {
        SetUpDuel(columns, "'attach_effect_id':['mark'],'radius':[3,5]");
        Combat.ForbidSkill(SKILL_ATTRIBUTE.MAGICAL);
        RunScript(script);
        Assert.Equal(isReady, Combat.IsCanUseSkill("s"));
    }

    [Fact]
    public void Ready_skills_take_turns_and_their_selection_uses_no_random_number()
    {
        SetUpDuel("'target_camp':1,'target_type':2,");
        CreateUnit(true, 2);
        this['A'].GetBehaviorController().SetAutoUseSkill(true);
        // Read before the selection, which runs only while Assert.Equal walks the lazy Select. An
        // extra draw would shift the random numbers that the rest of the battle gets.
        var drawCount = GlobalManager.combatRandom.debugCount;
        Assert.Equal(["cut", "s", "cut"], Enumerable.Range(0, 3).Select(i => Combat.SelectSkill(null, out _)));
        Assert.Equal(drawCount, GlobalManager.combatRandom.debugCount);
    }

    [Fact]
    public void Attacks_fill_the_rage_bar_and_the_rage_skill_freezes_all_others()
    {
        SetUpDuel(
            "'skill_type':3,",
            "'effect_type':'ObjectNumeric','buff_type':1,'numeric_type':'attack_rage_recover','base_value_added':60");
        var activeSkill = this['A'].GetActiveSkillController();
        // One hit with the bonus of 60 brings 59 rage, too little for the rage skill; the second
        // hit below fills the bar.
        Assert.Equal("A rage 59, B 900, C Dizzy", RunScript("e on A, stun on C, A hits B, wait 1"));
        Assert.False(activeSkill.IsCanUseActiveSkill());
        RunScript("A hits B");
        Assert.True(activeSkill.IsCanUseActiveSkill());

        activeSkill.UseActiveSkill();
        Assert.Equal(
            (false, true),
            (CombatFreezeManager.IsShouldBeFreeze(this['A'], "s"), CombatFreezeManager.IsShouldBeFreeze(this['F'])));
        // B had 800 after two normal hits, so 700 shows that the rage skill took another 100.
        Assert.Equal("B 700, C Dizzy", RunScript("wait 1"));
        Assert.False(CombatFreezeManager.instance.IsCombatFreezeState());
    }

    [Theory]
    [InlineData("'attack_type':'kick',", "unknown attack type")]
    [InlineData("'attack_type':'fly','execute_fx':{'1':{'id':'gone','target_type':2}},", "unknown fx")]
    [InlineData("'execute_begin_time':[0.1],'execute_depth':[],", "skill id:s")]
    [InlineData("'damage_type':4,'target_effect':{'1':{'id':'gone'}},", "effect config error")]
    public void An_invalid_rage_skill_is_reported_and_the_battle_goes_on(string columns, string message)
    {
        SetUpDuel("'skill_type':3," + columns);
        // The empty outcome shows that the failed skill changed no unit. The freeze of a rage
        // skill must not stay on either, or it would hold up the other units.
        Assert.Equal("", RunScript("cast, wait 1"));
        Assert.False(CombatFreezeManager.instance.IsCombatFreezeState());
        Assert.Contains(message, Assert.Single(LoggedErrors));
    }

    [Fact]
    public void A_unit_that_dies_during_its_attack_can_attack_again_after_its_rebirth()
    {
        SetUpDuel(
            "'attack_type':'fall','execute_fx':{'1':{'id':'meteor','target_type':7}},",
            "'effect_type':'Reborn','reborn_count':1,'base_value_added':1");
        // A dies 0.2 s after the cast, with the attack still running, and e revives it once within
        // the 5 s. The broken-off attack must not keep s from being ready.
        RunScript("e on A, cast, wait 0.2, A dies, wait 5");
        Assert.True(Combat.IsCanUseSkill("s"));
    }

    /// <summary>
    /// With summon_keep_time 1 the imp is gone after a second although A lives. Without it the imp
    /// dies as soon as A does, unless summon_die is 1.
    /// </summary>
    [Theory]
    [InlineData("'summon_keep_time':1,", "wait 1", true)]
    [InlineData("", "A dies", true)]
    [InlineData("'summon_die':1,", "A dies, wait 1", false)]
    public void A_summoned_unit_has_a_percentage_of_its_summoners_health_and_its_own_lifetime(string columns,
        string script, bool dies)
    {
        SetUpDuel("'summon_monster_id':'imp','summon_prop_percent':0.3," + columns);
        RunScript("s at B");
        var imp = Assert.Single(CurrentBattle.aPlayerFormation!.m_heros, unit => unit!.IsSummonMonster())!;
        Assert.Equal(300, HealthOf(imp));
        RunScript(script);
        Assert.Equal(dies, imp.IsNullOrDead());
    }

    [Fact]
    public void An_artifact_gains_rage_from_its_sides_skills_and_damage_taken()
    {
        Files.Add("config/misc.json", """{"artifact_shield_factor_1":10}""");
        SetUpDuel();
        var shield = CreateUnit(true, 1, """{"type":"artifact","sub_type":"shield"}""");
        RunScript("cast, wait 1, B hits F");
        // Two gains of 10: one for the cast on the artifact's side, one for the damage F takes
        // from B.
        Assert.Equal(20, shield.GetCombatController().GetRage());
    }
}
