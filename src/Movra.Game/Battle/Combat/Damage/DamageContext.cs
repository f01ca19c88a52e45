namespace Movra.Game;

/// <summary>
/// Describes the attacker and the skill behind a hit. The JSON trees are shared with the attacker, not copied.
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

    /// <summary>If at least 1, the damage to use instead of the attacker's attack value.</summary>
    public int directDmgValue;

    /// <summary>Extra damage. The damage calculation ignores it.</summary>
    public int addDmgValue;
}
