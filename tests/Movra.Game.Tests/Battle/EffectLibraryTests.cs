/*
 * Checks what effect types do in a battle, mostly through a table of short scripts. A case passes
 * its columns to SetUpDuel as the row of the effect "e", plays its script with RunScript and
 * compares the outcome text. Types that need a second effect, a summoned unit or a look at inner
 * values have their own tests below. One test compares the table with the types known to
 * EffectBuilder, so that a type without a case is noticed, and the last one covers invalid rows.
 */
namespace Movra.Game.Tests.Battle;

public class EffectLibraryTests : DuelTest
{
    /// <summary>
    /// The 5 attack of each "mark" make the number of triggers visible: "attack 110" means two.
    /// </summary>
    private const string AttachesMark = "'attach_effect_id':['mark']";
    /// <summary>
    /// With 'unit':2 the amount is a share of the base value. A level_grow of 0.1 at skill level 2
    /// gives 0.2, buff_type 2 subtracts it and a mark adds 5: 100 × 0.8 + 5 = 85.
    /// </summary>
    private const string ChangesAttack = "'numeric_type':'attack'";

    /// <summary>
    /// Each case lists an effect's type, its other columns, a script for <see cref="DuelTest.RunScript"/> and the
    /// expected outcome.
    /// </summary>
    public static readonly TheoryData<string, string, string, string> Cases = new()
    {
        { "Basic", "'keep_time':1,'fx_id':'shield','end_effect':['mark'],'end_effect_sender':['mark']",
            "e on B, wait 1.2",
            "A attack 105, B attack 105" },
        { "ObjectNumeric", $"{ChangesAttack},'unit':2,'buff_type':2,'level_grow':0.1,'max_level':5",
            "e on B, mark on B",
            "B attack 85" },
        { "ObjectNumeric", $"{ChangesAttack},'buff_type':1,'base_percent_added':0.5,'keep_time':1",
            "e on B, B hits A, wait 1", "A 850" },
        { "ObjectNumeric", $"{ChangesAttack},'buff_type':1,'base_value_added':7,'overlay_type':2", "e on B, e on B",
            "B attack 107" },
        { "ObjectNumeric", "'numeric_type':'rage','buff_type':1,'base_value_added':500", "e on B", "B rage 100" },
        { "ObjectNumeric", "'numeric_type':'max_hp','buff_type':2,'base_value_added':300", "e on B", "B 700" },
        { "ObjectNumeric", "'numeric_type':'blood_absorb','buff_type':1,'base_value_added':100",
            "A has 500, e on A, A hits B",
            "A 525, B 900" },
        { "ObjectNumericBaseAttackerEffect", $"{ChangesAttack},'base_value_added':0.3", "e on F", "F attack 130" },
        { "StealNumeric", $"{ChangesAttack},'base_value_added':10,'count':2,'keep_time':2", "e on B, wait 1.2",
            "A attack 120, B attack 80" },
        { "StealNumeric", $"{ChangesAttack},'base_value_added':10,'count':2,'keep_time':2", "e on B, wait 2.5", "" },
        { "AddSkillNumeric", $"{ChangesAttack},'skill_id':'s','base_value_added':30,'keep_time':1",
            "e on A, s at B, A hits C, wait 1, s at B",
            "B 770, C 900" },
        { "ChangeSkillProp", "'skill_id':'s','numeric_type':'damage_type','base_value_added':4,'keep_time':1",
            "e on A, s at B, wait 1, s at C", "C 900" },
        { "AddSkillPropNumeric",
            "'skill_id':'s','numeric_type':'damage_type','base_value_added':3,'value_added_limit':2",
            "e on A, e on A, s at B", "" },
        { "Flag", "", "e on B", "" },
        { "NoMove", "'keep_time':1", "e on B, wait 1, e on C", "C rooted" },
        { "NoMiss", "", "e on B", "B sure" },
        { "NoAutoRestoreHp", "", "e on B", "B weary" },
        { "NoDmg", "", "e on B, A hits B, stun on B", "B Dizzy" },
        { "Wudi", "", "e on B, A hits B, stun on B, mark on B", "B attack 105" },
        { "Bati", "'keep_time':1", "e on B, wait 0.5, e on B, wait 0.3, stun on B, A hits B", "B 900" },
        { "CanNotBeHeal", "", "F has 500, e on F, A heals F", "F 500" },
        { "ForbidSkill", "'skill_attr':[1]", "cast, e on A, wait 2", "A disarmed" },
        { "ForbidSkillType", "'skill_type':[1]", "cast, e on A, wait 2", "A disarmed" },
        { "Scale", "'scale':1.5,'keep_time':0.5", "e on B, wait 1", "" },
        { "Material", "'material':'fx/materials/stone','keep_time':0.5", "e on B, wait 1", "" },
        { "DamageDecrease", "'numeric_type':'decrease_damage','base_value_added':130",
            "e on B, A hits B, A hits B, A hits B", "B 830" },
        { "DamageDecrease",
            "'numeric_type':'magical_decrease_damage','base_value_added':0.03,'unit':2,'is_decrease_has_not_limit':true",
            "e on B, A burns B, A burns B, A hits B", "B 760" },
        { "DamagePercentDecrease", "'numeric_type':'physical_decrease_damage','base_value_added':0.25",
            "e on B, A hits B, A burns B",
            "B 825" },
        { "DamageMulti", "'numeric_type':'magical_damage','base_value_added':3,'multi_dmg_limit':250",
            "e on B, A hits B, A burns B",
            "B 650" },
        { "DamageToHp", "'numeric_type':'damage_to_hp','base_value_added':160,'percent':0.5",
            "B has 500, e on B, A hits B, A hits B",
            "B 540" },
        { "DamageTransfer", "'base_value_added':0.3", "e on F, B hits A", "A 930, F 970" },
        { "DunJi",
            $"'numeric_type':'decrease_damage','base_value_added':0.5,'keep_time':1,'radius':[0,2],'num':1,'fx_id_2':['blast'],{AttachesMark}",
            "e on A, B hits A, wait 1", "A 950, B 900 attack 105" },
        { "Composite", $"{AttachesMark},'attacker_attach_effect_id':['stun']", "e on B, wait 0.2",
            "A Dizzy, B attack 105" },
        { "Condition", $"{AttachesMark},'condition_rate':1,'condition_skill_id':'s','condition_grid_distance':[1,2]",
            "e on B, e on C, wait 0.2",
            "B attack 105" },
        { "Condition", $"{AttachesMark},'condition_rate':1,'is_remove_flag':true,'keep_time':1",
            "e on B, wait 1, e on C, wait 0.2",
            "C attack 105" },
        { "Condition", "'condition_hero_id':['nobody','stun','mark']", "e on B, wait 0.2", "B attack 105" },
        { "Condition", AttachesMark, "e on B, wait 0.2", "" },
        { "DoIfHasFlag", $"{AttachesMark},'condition_effect_id':'flag','is_remove_flag':true",
            "flag on B, e on B, e on B, e on C",
            "B attack 105" },
        { "XiangZhan", $"{AttachesMark},'condition_effect_id':'flag'", "flag on B, e on B, e on B, e on C",
            "B attack 110" },
        { "WeiHe", AttachesMark, "B has 999, e on B, e on C", "B 999 attack 105" },
        { "Heal", "'count':3,'keep_time':1.5,'base_value_added':80", "F has 100, e on F, wait 3", "F 340" },
        { "Curse", "'count':3,'keep_time':1.5", "e on B, wait 3", "B 700" },
        { "Curse", "'count':2,'keep_time':1,'percent':0.03", "e on B, wait 3", "B 940" },
        { "Bleed", "'interval':1,'percent':0.01,'keep_time':1", "e on B, wait 3.3", "B 970" },
        { "CurseSpread", $"{AttachesMark},'radius':[3,5],'start_fx_id':'bolt'", "e on B, B dies, wait 1",
            "B dead, C attack 105" },
        { "XueJi", $"{AttachesMark},'percent':0.1", "e on A, B dies, F dies", "A 810 attack 110, F dead, B dead" },
        { "DamageGenerator", "'count':2,'keep_time':1,'radius':[2],'cast_effect':['mark'],'hit_fx_id':'blast'",
            "e on A, wait 2",
            "B 800 attack 110" },
        { "ColliderDamage", "'radius':2", "e on A, wait 1", "B 900" },
        { "HuZhu", "'radius':[3,3],'interval':1,'hit_fx_id':'arrow'", "e on A, wait 1.5", "B 800" },
        { "MieShi", "'percent':[0.1,0.2]", "e on A", "B 900, C 900" },
        { "WangShe", $"{AttachesMark},'count':2,'keep_time':0.5,'percent':0.5,'complete_fx_id':'bolt'",
            "A has 500, e on A, wait 2",
            "A 600, B 800 attack 110" },
        { "Thorn", "'thorn_damage_type':[1],'damage_type':2", "e on A, e on B, B hits A, C burns A", "A 800, B 900" },
        { "MoNengYongDong", "'thorn_damage_type':[1],'hit_fx_id':'bolt'", "e on A, B hits A, wait 1", "A 900, B 900" },
        { "Reflect", "'depth':0.5", "e on A, e on B, B hits A", "B 950" },
        { "Reflect", "'depth':0.001", "e on A, B hits A", "" },
        { "DoWhenBeDamage", $"{AttachesMark},'cd':1", "e on A, B hits A, C hits A, wait 1, B hits A",
            "A 695, B attack 110" },
        { "SuckBlood", "'count':2,'percent':0.4", "A has 500, e on A, A hits B, A hits B, A hits B", "A 580, B 700" },
        { "MissTrigger", AttachesMark, "e on A, A evades", "A attack 105" },
        { "Move", "'distance':4,'keep_time':5", "e on A, wait 4", "A row 8" },
        { "Teleport", "", "e on F", "F row 4" },
        { "TeleportBack", "'keep_time':0.1", "e on A", "A row 3" },
        { "Vortex", "'keep_time':1", "e on A", "A row 5 rooted" },
        { "CastFxToSender", "'start_fx_id':'bolt','end_effect_sender':['mark']", "e on C, wait 1", "A attack 105" },
        { "Death", "'keep_time':1", "e on B, wait 1, e on C", "B dead" },
        { "Kill_Percent", "'percent':0.2", "B has 199, C has 200, e on B, e on C", "B dead, C 200" },
        { "Reborn", "'reborn_count':1,'base_value_added':0.4", "e on B, e on C, B dies, C dies, wait 4, C dies, wait 4",
            "B 400, C dead" },
        { "ZhouYin", "'skill_id':'cut','count':3,'hit_fx_id':'stun'",
            "A has 500, e on B, A hits B, s at B, A hits C, A hits B",
            "A 600, B 600, C 900" },
        { "TakeSoul", $"{AttachesMark},'skill_id':'s','radius':[3,5],'complete_fx_id':'bolt'",
            "corpse, corpse, e on A, wait 1, e on A, wait 1",
            "A attack 110" },
        { "Diyuheiyan", "'attach_effect_id':['mark','stun'],'radius':[1,3]", "e on A, A hits C, A hits C",
            "A attack 105, F attack 105, B attack 105, C 795" },
    };

    /// <summary>
    /// Outcomes can be worked out from 1000 health and 100 attack. A DamageDecrease of 130 absorbs
    /// the first hit and 30 of the second, so three hits cost 0 + 70 + 100 and leave 830. In the
    /// DoWhenBeDamage case, A loses 100, 100 and 105, because B got a mark from its first hit; the
    /// hit of C falls into the cd of 1 and marks nobody.
    /// </summary>
    [Theory]
    [MemberData(nameof(Cases))]
    public void Each_effect_type_has_the_expected_outcome(string type, string columns, string script, string outcome)
    {
        // Adds the comma only if there are columns, since a type such as Flag needs none.
        SetUpDuel(effect: $"{columns}{(columns == "" ? "" : ",")}'effect_type':'{type}'");
        Assert.Equal(outcome, RunScript(script));
        // A faulty row is logged rather than thrown, so a matching outcome alone would not prove
        // that the effect ran, least of all where the expected outcome is empty.
        Assert.Empty(LoggedErrors);
    }

    [Fact]
    public void Every_effect_type_has_a_test_and_is_classified_as_helpful_or_harmful()
    {
        // Each of these has a test of its own below. A new type that is not a behavior type needs
        // either a case in the table or an entry here, or the next check fails.
        string[] testedSeparately = ["NoDirectDmg", "ZhanShenZhiNu", "HouYiExChangeNuHuo", "QiShiErBian"];
        Assert.Empty(EffectBuilder.Types.Except(Cases.Select(row => (string)row[0])).Except(testedSeparately)
            .Except(EffectBuilder.BehaviorTypes));
        // These two have no fixed class: rows of ObjectNumeric carry their own buff_type, and
        // Composite attaches other effects. Sorting makes the comparison independent of the order
        // of the types.
        Assert.Equal(["Composite", "ObjectNumeric"],
            EffectBuilder.Types.Except(ConfigManager.Table("effect_buf_type").Keys).Order());
        var states = CreateUnit(true, 1).GetBehaviorController().fsm;
        // A behavior type works through a state of the unit, so the state machine must have one of
        // the same name.
        Assert.All(EffectBuilder.BehaviorTypes, type => Assert.True(states.HaveState(type)));
    }

    [Fact]
    public void Immunity_to_direct_damage_does_not_stop_normal_attacks()
    {
        SetUpDuel(effect: "'effect_type':'NoDirectDmg'");
        RunScript("e on B");
        // The 500 of direct damage must have no effect. Nothing is checked here, but the outcome
        // below counts from full health: 900 means the normal hit of 100 alone.
        CombatController.DoDamage(this['B'],
            DamageObject.GetDamageContext(CreateAttack('A', "cut")) with { directDmgValue = 500 }, 1);
        Assert.Equal("B 900", RunScript("A hits B"));
    }

    [Fact]
    public void A_counter_grows_and_is_exchanged_for_more_targets_in_one_cast()
    {
        SetUpDuel(
            effect: "'effect_type':'ZhanShenZhiNu','numeric_type':'houyi_nuhuo','base_value_added':4,'interval':1,'keep_time':2.5");
        // Waits past the keep_time of 2.5, so the counter has stopped growing after three steps of
        // 4, at 12.
        RunScript("e on A, wait 4");
        var combat = this['A'].GetCombatController();
        var skill = combat.GetSkillProp("s")!;
        // SetUpDuel writes a single row for "e", so the second effect is added from a row built
        // here.
        this['A'].GetEffectController().AddEffect(this['A'], skill, JsonTree.Create(
            "effect_id", "e", "effect_type", "HouYiExChangeNuHuo", "skill_id", "s", "exchange", 5, "max_value", 3));
        // The script ends 0.2 after the cast begins, within the 0.4 of prepare_action_keep_time,
        // so the values are read while the cast is still going on.
        RunScript("cast");
        // 12 / 5 buys 2 whole extra targets on top of the usual 1, which makes 3.
        Assert.Equal((12, 3), (combat.skillTempProps.GetInt("houyi_nuhuo"), skill.GetInt("target_count")));
        RunScript("wait 1");
        // After the cast the whole counter is spent, including the remainder of 2, and the skill
        // is back at its own target_count.
        Assert.Equal((0, 1), (combat.skillTempProps.GetInt("houyi_nuhuo"), skill.GetInt("target_count")));
    }

    [Fact]
    public void A_copy_of_a_unit_appears_only_while_its_team_has_a_free_slot()
    {
        SetUpDuel("'summon_monster_id':'imp',", "'effect_type':'QiShiErBian','base_value_added':1");
        // Both evasions trigger the effect, but the first copy takes the free slot, so the second
        // adds none.
        RunScript("e on A, A evades, A evades");
        var copy = Assert.Single(CurrentBattle.aPlayerFormation!.m_heros, unit => unit!.IsSummonMonster())!;
        copy.GetBehaviorController().OnDeath(null);
        RunScript("A evades");
        // A dead copy may still be in the formation, so the filter counts only the living one that
        // took the freed slot.
        Assert.Single(CurrentBattle.aPlayerFormation.m_heros, unit => unit!.IsSummonMonster() && !unit.IsNullOrDead());
    }

    [Fact]
    public void A_side_whose_last_unit_is_about_to_be_reborn_has_not_lost()
    {
        SetUpDuel(effect: "'effect_type':'Reborn','reborn_count':1,'base_value_added':0.4");
        // C has no Reborn effect and dies for good. The script stops shortly after that, while B
        // is still waiting for its rebirth.
        RunScript("e on B, B dies, C dies");
        Assert.False(CurrentBattle.bPlayerFormation!.IsAllDead());
        // By now B has returned and used up its reborn_count of 1, so this death is final and the
        // side has lost.
        RunScript("wait 4, B dies");
        Assert.True(CurrentBattle.bPlayerFormation.IsAllDead());
    }

    [Fact]
    public void A_timed_death_kills_a_unit_only_once_if_it_is_reborn()
    {
        SetUpDuel(effect: "'effect_type':'Reborn','reborn_count':1,'base_value_added':0.4");
        RunScript("e on B");
        this['B'].GetEffectController().AddEffect(this['A'], JsonTree.Empty,
            JsonTree.Create("effect_id", "flag", "effect_type", "Death"));
        // B comes back with 0.4 × 1000 = 400. If Death struck a second time, B would be reported
        // dead, because its only rebirth is used.
        Assert.Equal("B 400", RunScript("wait 5"));
    }

    /// <summary>
    /// The cases are an unknown type, a radius with too few numbers and an empty list. For the last
    /// one, only the effect's id is expected in the message.
    /// </summary>
    [Theory]
    [InlineData("'effect_type':'Luck'", "unknown effect type")]
    [InlineData("'effect_type':'HuZhu','radius':[1]", "needs two numbers")]
    [InlineData("'effect_type':'MieShi','percent':[]", "effect id:e")]
    public void An_invalid_row_is_reported_and_other_effects_still_work(string columns, string message)
    {
        SetUpDuel(effect: columns);
        // The broken effect changes nothing and does not stop the script: the 5 attack come from
        // "mark" alone.
        Assert.Equal("A attack 105", RunScript("e on A, mark on A"));
        // Single also rejects a second report of the same row.
        Assert.Contains(message, Assert.Single(LoggedErrors));
    }
}
