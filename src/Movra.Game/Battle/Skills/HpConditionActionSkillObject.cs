namespace Movra.Game;

/// <summary>A skill that can be cast once each time the unit's health crosses a threshold.</summary>
public sealed class HpConditionActionSkillObject : ActionSkillObject
{
    private bool conditionOK;
    private bool boundaryConditonOk;

    public HpConditionActionSkillObject(CombatController combatCtrl, string skillID) : base(combatCtrl, skillID) =>
        Listen("property_change.hp", _ =>
        {
            var isInZone = IsHealthInZone();
            conditionOK |= isInZone is null || (isInZone.Value && !boundaryConditonOk);
            boundaryConditonOk = isInZone == true;
        });

    public override bool IsCanUse() => conditionOK && base.IsCanUse();

    public override bool Start(Vector3 refPos)
    {
        conditionOK = false;
        return base.Start(refPos);
    }
}
