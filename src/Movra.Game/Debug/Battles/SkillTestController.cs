/*
 * Checks the aiming limits by calling WrapRefPos directly, then casts a hero's rage skill several
 * times, and finally checks in which states the skill can be used. Both casting tests begin with
 * CreateCaster, which puts a new hero in m_aHero, and call PrepareCast before a cast to supply an
 * enemy and rage. The enemy in m_bHero is kept between casts while it lives.
 */
namespace Movra.Game;

/// <summary>
/// Tests that skills aim within their range, that a rage skill does damage and ends, and that heroes can't use it while
/// they are stunned, frozen or knocked back.
/// </summary>
public class SkillTestController : TestControllerBase
{
    /// <summary>A hero that the player must own.</summary>
    private const string HeroId = "H21";

    private const int Casts = 5;
    private const int HeroRow = 5;

    public override IEnumerator Test()
    {
        yield return EnterBatteleState();
        TestWrapRefPos();
        yield return TestActiveSkillLeanback();
        yield return TestActiveSkill();
    }

    public void TestWrapRefPos()
    {
        Log.Info("begin test wrap ref pos");
        // Rows 0 to 9 keep their aim, and the range shrinks so that aim plus range stays within 9:
        // row 2 keeps 6, row 5 gets 4 and row 9 gets 0. Rows -1 and 10 lie outside, so the aim
        // falls back to row 3 and the range stays 6.
        for (var row = -1; row <= 10; row++)
        {
            var aim = Grid.GetGridCenter(0, row);
            var range = 6;
            XSkillExecuteState.WrapRefPos(Grid.GetGridCenter(0, 0), 3, Grid.GetGridCenter(0, 3), ref aim, ref range);
            var isRefused = row is -1 or 10;
            Assert(aim == Grid.GetGridCenter(0, isRefused ? 3 : row) && range == (isRefused ? 6 : Math.Min(6, 9 - row)),
                detail: row);
        }
        Log.Info("test wrap ref pos finish.");
    }

    public IEnumerator TestActiveSkillLeanback()
    {
        yield return CreateCaster();
        var rageSkill = m_aHero!.GetActiveSkillController();
        var hasEnded = false;
        // The "|=" keeps the flag set once the rage skill has ended, even if another skill ends
        // afterwards.
        m_aHero!.GetEventController().SetEventListener(
            "use_skill_end", this, e => hasEnded |= e.ps.GetString("skill_id") == rageSkill.activeSkillID);
        // The time scale is shared by the whole game, so it is saved here and put back after the
        // last cast.
        var originalTimeScale = Time.Scale;
        Time.Scale = TestManager.instance.time_scale;
        for (var i = 0; i < Casts; i++)
        {
            yield return PrepareCast();
            var health = m_bHero!.GetCombatController().GetHP();
            // Cleared right before the cast, so that the end of an earlier one can't cut the wait
            // short.
            hasEnded = false;
            var isCast = rageSkill.UseActiveSkill() is not null;
            Assert(isCast);
            while (isCast && !hasEnded && m_aHero != null)
            {
                Assert(rageSkill.IsActiveSkillState());
                yield return Wait.Seconds(0.1f);
            }
            // A dead or missing enemy counts as damaged, and is checked first so that its health
            // isn't read.
            Assert(!rageSkill.IsActiveSkillState()
                && (m_bHero.IsNullOrDead() || m_bHero!.GetCombatController().GetHP() < health));
            yield return Wait.Seconds(2);
        }
        Time.Scale = originalTimeScale;
    }

    public IEnumerator TestActiveSkill()
    {
        yield return CreateCaster();
        yield return PrepareCast();
        var (behavior, rageSkill) = (m_aHero!.GetBehaviorController(), m_aHero!.GetActiveSkillController());
        behavior.skill_dist_ready = true;
        Assert(rageSkill.IsCanUseActiveSkill());
        foreach (var state in new[] { "HitBack", "Dizzy", "Frozen" })
        {
            behavior.GotoState(state, JsonTree.Create("keep_time", 3f, "distance", 5f));
            Assert(!rageSkill.IsCanUseActiveSkill(), detail: state);
            // Jumps past the 3 seconds of the state, so that the following updates return the hero
            // to "Alert" before the next state is tried.
            behavior.currentState!.AddSeconds(3.1f);
            behavior.currentState.OnLogicFrameUpdate();
            behavior.Think();
            // After the time jump, a stun first changes its clip, and ends only in the next step.
            if (state == "Dizzy")
                behavior.Think();
            Assert(behavior.currentStateName == "Alert", detail: behavior.currentState!.desc);
        }
        Assert(rageSkill.IsCanUseActiveSkill());
        Assert(rageSkill.UseActiveSkill() is not null);
    }

    private IEnumerator CreateCaster()
    {
        Destroy(m_aHero);
        var hero = aPlayer.GetHeroController().GetHeroByID(HeroId)!;
        yield return CreateUnit(aPlayer, aPlayer, hero, CellCenter(0, HeroRow), unit => m_aHero = unit);
        m_aHero!.GetBehaviorController().Alert();
        m_aHero!.Need<SkillBehaviorController>().Alert();
        // The hero's skills become available in its first logic step.
        yield return Wait.Seconds(0.3f);
    }

    /// <summary>Provides a healthy enemy within reach and fills the hero's rage.</summary>
    private IEnumerator PrepareCast()
    {
        if (m_bHero.IsNullOrDead())
            yield return CreateUnit(bPlayer, bPlayer, GetHeroes(bPlayer).First(), CellCenter(0, HeroRow + 1),
                unit => m_bHero = unit);
        m_bHero!.GetCombatController().RestoreHP();
        // Must follow the creation of the enemy, so that a replacement can be found as the target.
        m_aHero!.GetBehaviorController().RefreshEnemy(true);
        m_aHero!.GetCombatController().FillRage(false);
    }
}
