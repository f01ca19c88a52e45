namespace Movra.Game;

/// <summary>Hits at once; its visual effects are only seen.</summary>
public sealed class GeneralAttackController() : AttackController("general")
{
    public override void StartAttack()
    {
        base.StartAttack();
        PlayFx(null, null);
        if (XSkillExecuteState.IsSkillFindSpot(Skill))
            HitAroundEach();
        else
            HitAll(Targets);
        CreateLandMine();
    }

    private void HitAroundEach()
    {
        foreach (var target in Targets.Where(static target => target != null))
        {
            HitAll(Around(target.GetPosition()));
            if (target.IsCorpse())
                GlobalManager.instance.currentBattleState!.DestroyCorpse(target);
        }
        foreach (var spot in Spots)
            HitAll(Around(spot));
    }
}
