namespace Movra.Game;

/// <summary>Who heals. The trees are the healer's own, not copies.</summary>
public struct HealContext
{
    public string attackerUID;
    public SceneObject? attacker;
    public int attackerLevel;
    public JsonTree attackerNcp;
    public JsonTree attackerNcp2;
    public JsonTree attackerEcp;
    public JsonTree attackerEcpPercent;
    public JsonTree skillProp;
    public string camp;

    /// <summary>From 1 on, the amount; else it is worked out from the healer's attack.</summary>
    public int directHealValue;

    public void Init(SceneObject? healer, JsonTree skill)
    {
        if (healer.IsAlive())
            this = HealObject.GetHealContext(AttackContext.Of(healer, skill));
    }
}
