namespace Movra.Game;

/// <summary>
/// Describes the healer and the skill behind a heal. "Ncp" are the healer's base values, "Ecp" the bonuses from
/// effects. These trees are the healer's own, not copies.
/// </summary>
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

    /// <summary>
    /// The amount to heal. If it is less than 1, the amount is calculated from the healer's attack value.
    /// </summary>
    public int directHealValue;

    public void Init(SceneObject? healer, JsonTree skill)
    {
        if (healer.IsAlive())
            this = HealObject.GetHealContext(AttackContext.Create(healer, skill));
    }
}
