namespace Movra.Game;

/// <summary>A skill that can be cast once each time the unit's health crosses a threshold.</summary>
public sealed class HpConditionActionSkillObject : ActionSkillObject
{
    private bool m_isTriggered;
    private bool m_wasInZone;

    public HpConditionActionSkillObject(CombatController combatCtrl, string skillID) : base(combatCtrl, skillID) =>
        Listen("property_change.hp", _ =>
        {
            var isInZone = IsHealthInZone();
            m_isTriggered |= isInZone is null || (isInZone.Value && !m_wasInZone);
            m_wasInZone = isInZone == true;
        });

    public override bool IsCanUse() => m_isTriggered && base.IsCanUse();

    public override bool Start(Vector3 refPos)
    {
        m_isTriggered = false;
        return base.Start(refPos);
    }
}
