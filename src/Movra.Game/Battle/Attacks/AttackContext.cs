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
    public JsonTree attackerNakedNcp;
    public JsonTree attackerNakedNcp2;
    public JsonTree effectEcp;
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

    /// <summary>Creates the context for a unit's skill. The caller adds the targets.</summary>
    public static AttackContext Create(SceneObject attacker, JsonTree skill)
    {
        var (store, combat) = (attacker.GetPropController(), attacker.GetCombatController());
        return new AttackContext
        {
            attacker = attacker,
            attackerUID = store.GetString("uid"),
            attackerID = store.GetString("id"),
            attackerLevel = store.GetInt("level"),
            attackerNakedNcp = combat.GetNakedCp(),
            attackerNakedNcp2 = combat.GetNakedCp2(),
            effectEcp = combat.GetEcp(),
            effectEcpPercent = combat.GetEcpPercent(),
            skillProp = skill,
            damageType = (DAMAGE_TYPE)skill.GetInt("damage_type"),
            camp = store.GetString("camp"),
        };
    }
}
