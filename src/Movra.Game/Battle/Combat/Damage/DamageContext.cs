namespace Movra.Game;

/// <summary>
/// Describes the attacker and the skill behind a hit. "Ncp" are the attacker's base values, "Ecp" the bonuses from
/// effects. These trees are the attacker's own, not copies.
/// </summary>
public struct DamageContext
{
    public string attackerUID;
    public SceneObject? attacker;
    public int attackerLevel;
    public JsonTree attackerNcp;
    public JsonTree attackerNcp2;
    public JsonTree attackerEcp;
    public JsonTree attackerEcpPercent;
    public JsonTree skillProp;
    public DAMAGE_TYPE damageType;
    public string camp;

    /// <summary>If at least 1, the damage to use in place of the attacker's attack value.</summary>
    public int directDmgValue;

    /// <summary>Extra damage, which currently has no effect.</summary>
    public int addDmgValue;
}
