namespace Movra.Game;

/// <summary>
/// A skill that can only be cast if there is a corpse near the unit. The effect "condition_effect_id" sets the size of
/// the area to search.
/// </summary>
public sealed class TakeSoulSkillObject(CombatController combatCtrl, string skillID)
    : ActionSkillObject(combatCtrl, skillID)
{
    private JsonTree m_effectCfg =>
        ConfigManager.GetConfig("effect", skillProp.GetString("condition_effect_id")) ?? JsonTree.Empty;

    public override bool IsCanUse() => base.IsCanUse()
        && m_effectCfg.GetStringList("attach_effect_id").Count > 0
        && m_effectCfg.GetIntList("radius") is [var width, var length, ..]
        && ObjectSearcher.FindXObjectsByRect(m_combatCtrl.camp, TARGET_CAMP.CORPSE, unitObject.GetPosition(), width,
            length, null, 0, null)
            .Count > 0;
}
