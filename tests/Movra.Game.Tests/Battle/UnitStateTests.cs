/*
 * Exercises the states of a single unit: control effects, special moves, attacks, death and return
 * to life. The constructor places the unit in row 4 and an enemy in row 10. Tests put the unit
 * into a state through EnterState, or start a real fight with StartFight, let time pass with Run,
 * and then compare state, row and health. Two state machines matter here: that of
 * BehaviorController for the body and that of SkillBehaviorController for the attack, which can be
 * in different states at the same time.
 */
using System.Numerics;

namespace Movra.Game.Tests.Battle;

public class UnitStateTests : UnitFieldTest
{
    private readonly SceneObject _unit;
    private readonly SceneObject _enemy;
    private readonly BehaviorController _behavior;

    public UnitStateTests()
    {
        (_unit, _enemy) = (CreateUnit(true, 4), CreateUnit(false, 10));
        _behavior = _unit.GetBehaviorController();
    }

    /// <summary>
    /// Rows count from the unit's start in row 4: HitBack with distance 2 ends in row 6, HitFly
    /// with distance 3 in row 7. JumpToTarget lands in row 9, just before the enemy in row 10. A
    /// null row means that the place is not checked. hitCount 1 means the enemy drops from 1000 to
    /// 900.
    /// </summary>
    [Theory]
    [InlineData("LeanBack", "{}", 4, 0)]
    [InlineData("LeanBackAndDizzy", """{"keep_time":0.5}""", 4, 0)]
    [InlineData("Dizzy", """{"keep_time":1,"fx_id":"stun"}""", 4, 0)]
    [InlineData("Frozen", """{"keep_time":1,"fx_id":"frost"}""", 4, 0)]
    [InlineData("Hidden", """{"keep_time":1}""", 4, 0)]
    [InlineData("HitBack", """{"keep_time":0.5,"distance":2}""", 6, 0)]
    [InlineData("HitFly", """{"keep_time":0.5,"distance":3}""", 7, 0)]
    [InlineData("Bounce", """{"keep_time":1,"height":2,"floating_time":0.5,"fx_id":"stun"}""", 4, 0)]
    [InlineData("Charge", """{"speed":10,"radius":[3,5],"skill_prop":{"bvr_skill_distance":[1,8]}}""", 8, 1)]
    [InlineData("BlinkGoBack", """{"keep_time":0.5}""", 4, 0)]
    [InlineData("JumpAndAttack", """{"keep_time":0.9}""", 4, 0)]
    [InlineData("JumpToTarget", """{"keep_time":0.6,"is_need_jump_offset":1}""", 9, 0)]
    [InlineData("JumpToTarget", """{"keep_time":0.6}""", 9, 0)]
    [InlineData("CircleMove", """{"keep_time":1,"path":[1,0,2,-1,0,2]}""", 4, 0)]
    [InlineData("GoAndBackMove", """{"go_time":0.4,"delay_time":0.2,"back_time":0.2}""", 10, 0)]
    [InlineData("ShunShenZhuaJi", """{"depth":1}""", 4, 1)]
    [InlineData("TongXinYiTi", """{"keep_time":1}""", null, 0)]
    [InlineData("JingShiYiBang", """{"keep_time":3,"radius":[3,7],"depth":1,"start_fx_id":"shield"}""", null, 1)]
    [InlineData("YueLi", """{"keep_time":1}""", 4, 0)]
    public void A_state_ends_by_itself_and_leaves_nothing_behind(string state, string columns, int? endsInRow,
        int hitCount)
    {
        Assert.True(EnterState(state, columns));
        Assert.Equal(state, StateOf(_unit));
        // Eight seconds is only an upper limit; a state that never ends is caught by the check for
        // Idle.
        Run(8, () => StateOf(_unit) != state);

        Assert.Equal("Idle", StateOf(_unit));
        // With a null endsInRow the actual row is compared with itself, which holds for any
        // position.
        Assert.Equal(endsInRow ?? RowOf(_unit), RowOf(_unit));
        // Moves that lift the unit have to bring it back to the ground, with 0.05 allowed for
        // inexact landing.
        Assert.InRange(_unit.GetPosition().Y, 0, 0.05f);
        Assert.Equal(Health - hitCount * BaseAttack, HealthOf(_enemy));
        Assert.False(_behavior.isBati);
        Assert.Empty(FxBuilder.instance.fxs);
        Assert.Empty(LoggedErrors);
    }

    /// <summary>
    /// The expected text lists the states running side by side, in the order they were entered.
    /// HitBack joins Dizzy, Bounce replaces HitBack, and Frozen turns HitFly away. A second Dizzy
    /// adds no second entry, and nothing follows Death.
    /// </summary>
    [Theory]
    [InlineData("Dizzy HitBack", "_Dizzy_HitBack")]
    [InlineData("HitBack Bounce", "_Bounce")]
    [InlineData("Frozen HitFly", "_Frozen")]
    [InlineData("HitBack Dizzy Dizzy", "_HitBack_Dizzy")]
    [InlineData("Dizzy Move", "_Dizzy")]
    [InlineData("Dizzy Frozen Death Dizzy", "Death")]
    public void Compatible_control_states_run_at_the_same_time(string requests, string running)
    {
        // The results of EnterState are ignored on purpose, because some rows contain requests
        // that are refused.
        foreach (var state in requests.Split(' '))
            EnterState(state, """{"keep_time":1,"distance":1}""");
        Assert.Equal(running, _behavior.currentState!.desc);
    }

    [Fact]
    public void A_nightmare_hurts_repeatedly_until_another_enemy_attacks()
    {
        // The enemy is the sender, so the damage comes from it and falls on the unit. Of three
        // hits in 3 s, two have landed after 1.5 s, leaving 800 health.
        EnterState("Nightmare", """{"keep_time":3,"count":3}""", _enemy);
        Run(1.5f);
        Assert.Equal(("Nightmare", Health - 2 * BaseAttack), (StateOf(_unit), HealthOf(_unit)));
        // The attacker is a newly created unit, not the one that sent the nightmare; its hit ends
        // the state at once.
        _unit.FireEvent("be_damage", JsonTree.Create("attacker", CreateUnit(false, 12)));
        Assert.Equal("Idle", StateOf(_unit));
    }

    [Fact]
    public void A_hero_walks_from_one_enemy_to_the_next_and_the_dead_leave()
    {
        var second = CreateUnit(false, 16);
        StartFight();
        // The variable is not assigned again, so the comparison with null turns true through the
        // == of SceneObject once the dead unit has been removed.
        Run(90, () => second == null);

        Assert.True(_enemy == null && second == null);
        Assert.Empty(Game.currentBattleState!.bPlayerFormation!.m_heros);
        Assert.Empty(LoggedErrors);
    }

    /// <summary>
    /// Stun and death throw the attack back to Alert, while frost holds it in SkillPrepare.
    /// </summary>
    [Theory]
    [InlineData("Dizzy", "Alert")]
    [InlineData("Death", "Alert")]
    [InlineData("Frozen", "SkillPrepare")]
    public void A_units_attack_is_interrupted_while_it_is_stunned_frozen_or_dead(string state, string skillState)
    {
        var skillBehavior = StartFight();
        Run(10, () => skillBehavior.currentStateName == "SkillPrepare");
        EnterState(state, """{"keep_time":2}""", _enemy);
        // After 1.8 s the state of 2 s is still in force, so the enemy cannot have been hit yet.
        Run(1.8f);
        Assert.Equal((skillState, Health), (skillBehavior.currentStateName, HealthOf(_enemy)));
        Run(3);
        // Three seconds later the stun or frost is over and the attack must have done damage,
        // whereas a dead unit must have done none.
        Assert.Equal(state == "Death", HealthOf(_enemy) == Health);
    }

    /// <summary>
    /// The distance is 2 plus beyondReach: at 2.3 the prepared attack still lands, at 3.5 it
    /// misses.
    /// </summary>
    [Theory]
    [InlineData(0.3f, 1)]
    [InlineData(1.5f, 0)]
    public void An_attack_still_hits_a_target_that_has_moved_slightly_but_not_one_that_is_far_away(float beyondReach,
        int hitCount)
    {
        var skillBehavior = StartFight();
        Run(10, () => skillBehavior.currentStateName == "SkillPrepare");
        // Stops the body so that it does not walk after the enemy; the attack in the skill
        // controller goes on.
        _behavior.Idle();
        _enemy.SetPosition(_unit.GetPosition() + Vector3.UnitZ * (2 + beyondReach));
        Run(1);
        Assert.Equal(Health - hitCount * BaseAttack, HealthOf(_enemy));
    }

    [Theory]
    [InlineData("Death Relive", "Alert")]
    [InlineData("Happy", "CombatOver")]
    [InlineData("RandomMoveIdle", "RandomMove")]
    [InlineData("RandomMove", "Idle")]
    [InlineData("AlertWait", "Alert")]
    [InlineData("GoBack", "Move")]
    public void A_state_leads_to_the_next_and_leaves_the_unit_with_full_health(string requests, string next)
    {
        // The unit does not bring this state along, so the GoBack row can only enter it once it is
        // added here.
        _behavior.fsm.AddState(new XGoBackState("GoBack", _behavior));
        foreach (var state in requests.Split(' '))
            Assert.True(_behavior.GotoState(state));
        Run(15, () => StateOf(_unit) == next);
        Assert.Equal((next, Health), (StateOf(_unit), HealthOf(_unit)));
        Assert.Empty(LoggedErrors);
    }

    /// <summary>
    /// Another unit of the same side close by must not wake the sleeper, and even a direct request
    /// for Idle is refused. Only the enemy, moved from z 1000 to z 9, makes it trackable again.
    /// </summary>
    [Fact]
    public void A_sleeping_unit_wakes_only_when_an_enemy_is_near()
    {
        _enemy.SetPosition(Vector3.UnitZ * 1000);
        _behavior.GotoState("Sleep");
        CreateUnit(true, 5);
        Run(1);
        Assert.False(_behavior.GotoState("Idle"));
        _enemy.SetPosition(Vector3.UnitZ * 9);
        Run(1);
        Assert.True(_behavior.IsTrackable());
    }

    [Fact]
    public void A_reborn_unit_can_be_targeted_again()
    {
        // The listener plays the part of a rebirth effect: it fills in the death info while the
        // death is being handled, so it has to be set before OnDeath. A base_value_added of 0.3
        // gives 300 of 1000 health.
        _unit.GetEventController().SetEventListener("reborn", null, e =>
        {
            var deathInfo = (DeathInfo)e.ps.GetObject("death_info")!;
            (deathInfo.isReborn, deathInfo.ps) = (true, JsonTree.Create("base_value_added", 0.3f));
        });
        _behavior.OnDeath(_enemy);
        Run(5, () => StateOf(_unit) == "Alert");

        Assert.Equal(300, HealthOf(_unit));
        Assert.Same(_unit, _enemy.GetBehaviorController().refTarget);
    }

    [Fact]
    public void An_invalid_row_is_reported_and_the_unit_goes_on()
    {
        // radius needs two numbers, as in [3,5]; with one, the unit falls back to Idle and the
        // single error names the column.
        EnterState("Charge", """{"radius":[3]}""");
        Assert.Equal("Idle", StateOf(_unit));
        Assert.Contains("\"radius\"", Assert.Single(LoggedErrors));
    }

    [Fact]
    public void Clip_events_fire_once_in_the_order_of_adding_and_not_while_paused()
    {
        var (animations, fired) = (_unit.GetAnimationController(), new List<string>());
        animations.Play("Damage");
        // Time -1 stands for the end of the clip, so this event fires last although it was added
        // first. The other two fire in the order of adding, even though the later one has the
        // earlier time.
        animations.AddAnimationEvent(-1, _ => fired.Add("end"));
        animations.AddAnimationEvent(0.03f, _ => fired.Add("second"));
        animations.AddAnimationEvent(0, _ => fired.Add("third"));
        animations.PlayQueue("Stun");
        animations.PauseCurrentAnimation();
        Run(1);
        Assert.Empty(fired);
        animations.ResumeCurrentAnimation();
        Run(2);
        Assert.Equal(["second", "third", "end"], fired);
        Assert.True(animations.IsPlaying("Stun"));
    }

    [Fact]
    public void An_earlier_change_of_scale_continues_when_a_later_one_is_cancelled()
    {
        var avatar = _unit.GetAvatarController();
        avatar.Scale(2, 5);
        avatar.CancelScale(avatar.Scale(3, 5));
        Run(1);
        Assert.Equal(1, _unit.Transform.LocalScale.X);
        avatar.Scale(1, 5);
        Run(3);
        Assert.Equal(2, _unit.Transform.LocalScale.X, 0.01);
    }

    /// <summary>
    /// Both controllers must be on alert: one moves the unit, the other attacks. The skill
    /// controller is returned so that tests can wait for a phase of the attack.
    /// </summary>
    private SkillBehaviorController StartFight()
    {
        var skillBehavior = _unit.Need<SkillBehaviorController>();
        _behavior.Alert();
        skillBehavior.Alert();
        return skillBehavior;
    }

    private bool EnterState(string state, string columns, SceneObject? sender = null)
    {
        sender ??= _unit;
        var cfg = JsonTree.Parse(columns)!;
        // Values common to all states go into the prototype, so a test row names only the columns
        // special to its state. The attacker's data comes from the sender, by default the unit
        // itself.
        cfg.prototype = JsonTree.Create(
            "sender", sender, "targets", new List<SceneObject> { _enemy }, "area_center", Vector3.One, "damage_type", 1,
            "camp", sender.GetCombatController().camp, "attacker_uid", sender.GetPropController().GetString("uid"),
            "attacker_naked_ncp", sender.GetCombatController().GetNakedCp());
        return _behavior.GotoState(state, cfg);
    }
}
