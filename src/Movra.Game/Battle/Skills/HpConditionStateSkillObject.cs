namespace Movra.Game;

/// <summary>
/// A passive skill whose effects always apply, and apply a second time while the unit's health is above or below the
/// threshold in the skill's row.
/// </summary>
public sealed class HpConditionStateSkillObject(CombatController combatCtrl, string skillID)
    : StateSkillObject(combatCtrl, skillID)
{
    private List<(SceneObject Unit, string Uid)>? m_extraEffects;

    public override bool Start(Vector3 refPos)
    {
        base.Start(refPos);
        m_extraEffects = null;
        Listen("property_change.hp", OnHealthChanged);
        return true;
    }

    private void OnHealthChanged(XEvent e)
    {
        if (IsHealthInZone() ?? m_combatCtrl.GetHpRatio() == skillProp.GetFloat("hp_condition_percent"))
            AddStateEffects();
        else
            RemoveStateEffect();
    }

    private void AddStateEffects() => m_extraEffects ??= AddTargetEffects(JsonTree.Create("must_be_hit", true));

    private void RemoveStateEffect()
    {
        if (m_extraEffects is not { } effects)
            return;
        m_extraEffects = null;
        foreach (var (unit, uid) in effects)
            if (unit.IsAlive())
                unit.GetEffectController().RemoveEffect(uid);
    }
}
