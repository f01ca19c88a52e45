namespace Movra.Game;

/// <summary>
/// Describes an attack: its attacker, skill and targets. The JSON trees are shared with the attacker, not copied.
/// </summary>
public struct AttackContext
{
    public string attackerUID;
    public string attackerID;
    public SceneObject? attacker;
    public int attackerLevel;

    /// <summary>The attacker's base combat values, without changes by effects.</summary>
    public JsonTree attackerNakedNcp;

    /// <summary>The attacker's base combat values that percentage bonuses don't affect.</summary>
    public JsonTree attackerNakedNcp2;

    /// <summary>The amounts that effects add to the attacker's combat values.</summary>
    public JsonTree effectEcp;

    /// <summary>The percentages by which effects increase the attacker's combat values.</summary>
    public JsonTree effectEcpPercent;
    public JsonTree skillProp;
    public DAMAGE_TYPE damageType;
    public string camp;

    /// <summary>The units to hit. A unit that is listed twice is hit twice.</summary>
    public List<SceneObject>? targets;

    public List<Vector3>? spots;
    public Vector3 areaFront;
    public Vector3 areaCenter;
    public Vector3 areaFar;

    /// <summary>Creates the context for a unit's skill. The caller must add the targets.</summary>
    public static AttackContext Create(SceneObject attacker, JsonTree skill)
    {
        var (properties, combat) = (attacker.GetPropController(), attacker.GetCombatController());
        return new AttackContext
        {
            attacker = attacker,
            attackerUID = properties.GetString("uid"),
            attackerID = properties.GetString("id"),
            attackerLevel = properties.GetInt("level"),
            attackerNakedNcp = combat.GetNakedCp(),
            attackerNakedNcp2 = combat.GetNakedCp2(),
            effectEcp = combat.GetEcp(),
            effectEcpPercent = combat.GetEcpPercent(),
            skillProp = skill,
            damageType = (DAMAGE_TYPE)skill.GetInt("damage_type"),
            camp = properties.GetString("camp"),
        };
    }
}
