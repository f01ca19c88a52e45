/*
 * Runs five scenarios in one battle, with m_aHero and m_bHero as the shared pair. CreateBothHeroes
 * replaces a hero only if it is missing or dead, so living heroes carry effects and health over
 * from one scenario to the next, and several scenarios clear the effects first. Most scenarios
 * push an effect's clock forward with AddSeconds and then force an update, instead of waiting in
 * real time. Failed checks are only logged, so later steps still run.
 */
namespace Movra.Game;

/// <summary>
/// Tests that effects hit, do damage, prevent healing and combine, and that all special effects in the table "effect"
/// can be added and removed.
/// </summary>
public class EffectTestController : TestControllerBase
{
    private const string PlainEffect = "might";

    /// <summary>
    /// Looked up on each use, because CreateBHero may put another unit in m_bHero during a test.
    /// </summary>
    private EffectController Effects => m_bHero!.GetEffectController();

    private JsonTree Skill => m_bHero!.GetCombatController().GetSkillObjectByIndex(0)!.skillProp;

    private int Health => m_bHero!.GetCombatController().GetHP();

    public override IEnumerator Test()
    {
        yield return EnterBatteleState();
        yield return TestAddEffect();
        yield return TestCurse();
        yield return TestCannotBeHealed();
        yield return TestCompositeEffects();
        yield return TestAddAllSpecialEffects();
    }

    public IEnumerator TestAddEffect()
    {
        yield return CreateBothHeroes();
        Effects.RemoveAllEffect();
        var store = m_bHero!.GetPropController();
        // With a factor of 30, the target is tried at level 29 with an empty skill, then at level
        // 30 with a skill of level 30. Both calls must return a uid.
        var level = ConfigManager.formula!.GetInt("effect_hit_rate_factor");
        store.SetString("type", "monster", false);
        store.SetInt("level", level - 1, false);
        Assert(Effects.AddEffect(m_aHero!, JsonTree.Empty, PlainEffect) != "");
        store.SetInt("level", level, false);
        Assert(Effects.AddEffect(m_aHero!, JsonTree.Create("level", level), PlainEffect) != "");
        Effects.RemoveAllEffect();

        var ownEffects = m_aHero!.GetEffectController();
        ownEffects.RemoveAllEffect();
        Assert(ownEffects.AddEffect(m_aHero!, JsonTree.Empty, PlainEffect) != "");
        Assert(ownEffects.AddEffect(m_aHero!, JsonTree.Empty,
            JsonTree.Create("effect_id", PlainEffect, "must_be_hit", true)) != "");
    }

    public IEnumerator TestCurse()
    {
        yield return CreateBothHeroes();
        Effects.RemoveAllEffect();
        var curse = StartEffect(AddEffect("effect_type", "Curse", "keep_time", 10f, "count", 5))!;
        // A duration of 10 seconds over a count of 5 makes 2 seconds, so each jump of 2.1 passes
        // one such interval. After four jumps only 8.4 seconds have been added, yet the curse must
        // already have stopped.
        for (var i = 0; i < 4; i++)
        {
            curse.AddSeconds(2.1f);
            var healthBefore = Health;
            curse.SmartUpdate();
            // Zero also passes, since a hero without health can't lose more.
            Assert(Health < healthBefore || Health == 0);
        }
        Assert(curse.state == XEffect.STATE.STOPPED);
        var healthAfter = Health;
        curse.SmartUpdate();
        Assert(Health == healthAfter);
    }

    public IEnumerator TestCannotBeHealed()
    {
        yield return CreateBothHeroes();
        var healBlock = StartEffect(AddEffect("effect_type", "CanNotBeHeal", "keep_time", 10f))!;
        // Half the health leaves room for a heal to show. At full health, a blocked heal and an
        // allowed one could look the same.
        var halfHealth = Health / 2;
        m_bHero!.GetPropController().SetInt("hp", halfHealth, false);
        DoHeal(m_aHero!, m_bHero!, 1, Skill);
        Assert(Health == halfHealth);
        // Moves the block past its 10 seconds, and the forced update lets it end before the second
        // heal.
        healBlock.AddSeconds(10.1f);
        Effects.__UpdateStateImmediately();
        DoHeal(m_aHero!, m_bHero!, 1, Skill);
        Assert(Health > halfHealth);
    }

    public IEnumerator TestCompositeEffects()
    {
        yield return CreateBothHeroes();
        Effects.RemoveAllEffect();
        AddEffect("effect_type", "Dizzy", "keep_time", 10f, "fx_id", "stun");
        Freeze();
        AddEffect("effect_type", "HitBack", "keep_time", 10f, "distance", 5f);
        yield return Wait.Seconds(2);
        var (behavior, animations) = (m_bHero!.GetBehaviorController(), m_bHero!.GetAnimationController());
        var composite = (XCompositeState)behavior.currentState!;
        Assert(composite.GetSubStateCount() == 3 && animations.isPaused, detail: composite.desc);
        // A second freeze must merge into the existing "Frozen" state, so the count stays at 3
        // instead of rising to 4.
        StartEffect(Freeze());
        Assert(composite.GetSubStateCount() == 3 && animations.isPaused, detail: composite.desc);
        // The jump of 5.1 seconds outlasts even the renewed freeze of 5. The stun and the
        // knockback last 10, so two states remain and the animation runs again.
        composite.GetSubState("Frozen")!.AddSeconds(5.1f);
        behavior.Think();
        Assert(composite.GetSubState("Frozen") is null && composite.GetSubStateCount() == 2 && !animations.isPaused,
            detail: composite.desc);

        string Freeze() => AddEffect("effect_type", "Frozen", "keep_time", 5f, "fx_id", "stun");
    }

    public IEnumerator TestAddAllSpecialEffects()
    {
        yield return CreateBothHeroes();
        var table = ConfigManager.Table("effect");
        foreach (var id in table.GetKeys())
        {
            var row = ConfigManager.Row("effect", id);
            // The "var" pattern matches any value and only names it. Rows without a type, or with
            // "Numeric" in it, are skipped.
            if (row.GetString("effect_type") is var type
                && (type == "" || type.Contains("Numeric", StringComparison.Ordinal)))
                continue;
            // Needed for each row, because an earlier effect may have killed the hero.
            yield return CreateBHero();
            Log.Info("add effect " + id);
            if (row.GetString("skill_id") is { Length: > 0 } skill)
                m_bHero!.GetCombatController().CheckAddSkill(skill, 60);
            var uid = AddEffect("effect_id", id);
            StartEffect(uid);
            Effects.RemoveEffect(uid);
            Effects.__UpdateStateImmediately();
        }
    }

    private IEnumerator CreateBothHeroes()
    {
        yield return CreateAHero();
        yield return CreateBHero();
    }

    private string AddEffect(params ReadOnlySpan<object?> namesAndValues)
    {
        var row = JsonTree.Create(namesAndValues);
        // The hero is both source and target here, and its own first skill serves as the skill.
        var uid = Effects.AddEffect(m_bHero!, Skill, row);
        Assert(uid != "", detail: row.GetString("effect_id"));
        return uid;
    }

    private XEffect? StartEffect(string uid)
    {
        Effects.__UpdateStateImmediately();
        return Effects.GetEffect(uid);
    }
}
