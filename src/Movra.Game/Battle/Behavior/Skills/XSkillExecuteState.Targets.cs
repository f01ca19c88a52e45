namespace Movra.Game;

public sealed partial class XSkillExecuteState
{
    private static readonly FindParam s_findParam = new();
    private static readonly SkillFindTargetsResult s_noTargets = new(default, default, default, true);

    /// <summary>Finds the units and positions that a skill targets according to its table row.</summary>
    public static SkillFindTargetsResult FindTarget(
        SceneObject unit, Vector3 refPos, JsonTree skill, out List<SceneObject> targets, out List<Vector3> spots)
    {
        (targets, spots) = ([], []);
        var type = (TARGET_TYPE)skill.GetInt("target_type");
        var search = PrepareSearch(unit,
            type is TARGET_TYPE.RANGE_BASE_ON_MYSELF or TARGET_TYPE.RANGE_AROUND_MYSELF ? null : refPos, skill);
        XXXZZ area;
        switch (type)
        {
            case TARGET_TYPE.RANGE_BASE_ON_TARGET or TARGET_TYPE.RANGE_BASE_ON_MYSELF:
                targets = ObjectSearcher.FindXObjects(search, out area);
                break;
            case TARGET_TYPE.RANGE_AROUND_MYSELF:
                search.distanceType = FindParam.DISTANCES_TYPE.RECT;
                if (skill.GetIntList("target_type_params") is [var width, var length])
                    (search.near, search.far) = (width, length);
                targets = ObjectSearcher.FindXObjects(search, out area);
                break;
            case TARGET_TYPE.SPOT_FRONT:
                ObjectSearcher.GetXXZZ(search.distanceType, search.attackerPos, refPos, search.attackerCamp,
                    search.targetCamp, search.near, search.far, out area);
                break;
            case TARGET_TYPE.MYSELF:
                targets.Add(unit);
                spots.Add(search.attackerPos);
                return new SkillFindTargetsResult(search.attackerPos, search.attackerPos, search.attackerPos, false);
            case TARGET_TYPE.RANDOM_SPOT_AROUND_MYSELF:
                if (Grid.FindEmptyGridNearby(unit) is not (not -1 and var cell))
                    return s_noTargets;
                spots.Add(Grid.GetGridCenter(cell));
                return default;
            default:
                GlobalManager.LogError($"unknow target_type:{type} skillID:{skill.GetString("id")}");
                return s_noTargets;
        }

        spots.Add(Grid.ToWorldCoord(area.center));
        return new SkillFindTargetsResult(Grid.ToWorldCoord(area.front), spots[0], Grid.ToWorldCoord(area.rear), false);
    }

    /// <summary>
    /// Finds the units around a hit, within a radius or a rectangle of cells. Returns null or an empty list if there
    /// are none.
    /// </summary>
    public static List<SceneObject>? FindTargetInSmallRange(JsonTree skill, string attackerCamp, Vector3 refPos)
    {
        var sizes = skill.GetIntList("small_target_range");
        var camp = (TARGET_CAMP)skill.GetInt("small_target_range_camp");
        if (sizes is not [var radius])
        {
            var (width, length) = sizes.Count == 0 ? (1, 1) : (sizes[0], sizes[1]);
            return ObjectSearcher.FindXObjectsByRect(
                attackerCamp, camp, refPos, width, length, null, skill.GetInt("small_target_range_count"), null);
        }

        var battle = GlobalManager.instance.currentBattleState!;
        return SearchManager.instance.FindTarget(new SearchManager.SearchContext
        {
            pos = refPos,
            forward = Vector3.UnitZ,
            camp = (attackerCamp == battle.aPlayerCamp) == (camp == TARGET_CAMP.MY_TREAM)
                ? battle.aPlayerCamp
                : battle.bPlayerCamp,
            radius = radius,
            layerMask = SearchManager.instance.xobjectLayerMask,
        });
    }

    /// <summary>Whether a skill hits all units around a position instead of only its targets.</summary>
    public static bool IsSkillFindSpot(JsonTree skill) =>
        skill.GetIntList("small_target_range").Count > 0 || skill.GetIntList("landmine_range").Count == 2;

    /// <summary>
    /// Checks a target point that a tester has moved. Restores the old point if the new one is out of range or behind
    /// the attacker. If the new point is farther away than the old one, shortens the skill's range by the rows beyond
    /// <paramref name="formationRow"/>.
    /// </summary>
    public static void WrapRefPos(Vector3 attackerPos, int formationRow, Vector3 oldPos, ref Vector3 newPos,
        ref int skillRange)
    {
        Grid.GetGridXZ(attackerPos, out _, out var attackerRow);
        Grid.GetGridXZ(oldPos, out _, out var oldRow);
        Grid.GetGridXZ(newPos, out _, out var newRow);
        var rows = Math.Abs(newRow - attackerRow);
        var isFarther = rows > Math.Abs(oldRow - attackerRow);
        if ((newRow - attackerRow) * (oldRow - attackerRow) < 0 || (isFarther && rows > skillRange + formationRow))
            newPos = oldPos;
        else if (isFarther && rows > formationRow)
            skillRange += formationRow - rows;
    }

    /// <param name="refPos">The point from which distances are measured; null for the unit's own position.</param>
    private static FindParam PrepareSearch(SceneObject unit, Vector3? refPos, JsonTree skill)
    {
        var search = s_findParam;
        search.Reset();
        if (skill.GetIntList("target_range") is [var near, var far])
            (search.near, search.far) = (near, far);
        (search.self, search.attackerCamp, search.attackerPos) =
            (unit, unit.GetCombatController().camp, unit.GetPosition());
        search.refPos = refPos ?? search.attackerPos;
        search.includeSelf = skill.GetBool("is_include_self");
        search.num = skill.GetInt("target_count");
        search.targetCamp = (TARGET_CAMP)skill.GetInt("target_camp");
        search.filter = (TARGET_FILTER_TYPE)skill.GetInt("target_filter_type");
        search.priorityType = (PRIORITY_TYPE)skill.GetInt("priority_type");
        search.priorityParams = skill.GetString("priority_params");
        if (skill.GetBool("rear_to_front"))
            search.distanceType = FindParam.DISTANCES_TYPE.REAR;
        return search;
    }
}
