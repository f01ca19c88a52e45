/*
 * Starts the effects without callbacks and applies the hits in the same call, either to the
 * targets themselves or, for a spot skill, to the units around each target and spot.
 */
namespace Movra.Game;

/// <summary>An attack that hits at once, without waiting for its visual effects.</summary>
public sealed class GeneralAttackController() : AttackController("general")
{
    public override void StartAttack()
    {
        base.StartAttack();
        PlayFx(null, null);
        if (XSkillExecuteState.IsSkillFindSpot(Skill))
            HitAroundTargetsAndSpots();
        else
            HitAll(Targets);
        CreateLandMine();
    }

    private void HitAroundTargetsAndSpots()
    {
        foreach (var target in Targets.Where(static target => target != null))
        {
            // Hits first, because the search needs the corpse's position before the corpse is
            // destroyed.
            HitAll(FindUnitsAround(target.GetPosition()));
            if (target.IsCorpse())
                GlobalManager.instance.currentBattleState!.DestroyCorpse(target);
        }
        foreach (var spot in Spots)
            HitAll(FindUnitsAround(spot));
    }
}
