namespace Movra.Game;

/// <summary>Heals a unit once.</summary>
public sealed class HealObject(SceneObject target, HealContext context)
{
    public SceneObject target { get; } = target;

    public SceneObject? source => context.attacker;

    public JsonTree skillProp => context.skillProp ?? JsonTree.Empty;

    /// <summary>
    /// The calculated amount. The target may regain less, because its health can't exceed the maximum.
    /// </summary>
    public int cureValue { get; private set; }

    public static HealContext GetHealContext(in AttackContext attack) => new()
    {
        attackerUID = attack.attackerUID,
        attacker = attack.attacker,
        attackerLevel = attack.attackerLevel,
        attackerNcp = attack.attackerNakedNcp,
        attackerNcp2 = attack.attackerNakedNcp2,
        attackerEcp = attack.effectEcp,
        attackerEcpPercent = attack.effectEcpPercent,
        skillProp = attack.skillProp,
        camp = attack.camp,
    };

    /// <param name="depth">A factor for the healer's attack value.</param>
    public void DoHeal(float depth = 1)
    {
        if (!target.IsAlive() || !GlobalManager.instance.isBattleStart)
            return;
        var (store, combat) = (target.GetPropController(), target.GetCombatController());
        if (store.GetBool("can_not_be_heal"))
        {
            target.FlowText("flow_can_not_be_heal");
            return;
        }
        cureValue = context.directHealValue >= 1
            ? context.directHealValue
            : ComputeAmount(depth, combat.GetCombatProps().GetFloat("heal_input"));
        CombatStatMgr.instance.PushCombatHeal(context.attackerUID, store.GetString("uid"), cureValue);
        combat.HealHP(cureValue);
        target.FlowText("flow_cure", cureValue, "+");
        GlobalManager.instance.playbackRecorder.RecordHeal(target);
    }

    private int ComputeAmount(float depth, float healInput)
    {
        var combatProps = DamageObject.CalculateScp(
            context.attackerNcp, context.attackerNcp2, context.attackerEcp, context.attackerEcpPercent, skillProp);
        var factor =
            Math.Max(0, (1 + healInput) * (1 + DamageObject.GetHealOutputRate(combatProps.GetFloat("heal_output"))));
        var amount = (combatProps.GetFloat("attack") * depth + combatProps.GetFloat("skill_heal_add")) * factor;
        JsonTree.FreeJsonTree(combatProps);
        return (int)(amount * GlobalManager.combatRandom.Range(0.99f, 1.01f));
    }
}
