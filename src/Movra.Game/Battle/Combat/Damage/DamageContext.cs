namespace Movra.Game;

/// <summary>Who deals a hit. The trees are the attacker's own, not copies.</summary>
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

    /// <summary>From 1 on, the hit's amount in place of the attacker's attack.</summary>
    public int directDmgValue;

    /// <summary>Carried only.</summary>
    public int addDmgValue;
}
