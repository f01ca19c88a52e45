/*
 * Turns the parameters of a search into a list of units and the area they occupy. FindXObjects
 * takes the candidates of the requested camp, derives a direction and an area of cells, filters,
 * sorts, moves priority units to the front and cuts the list to the requested number. The
 * rectangle searches fill a pooled FindParam and use the same path, while GetXXZZ stops after the
 * area. Rows are z and columns are x, and the direction is the sign by which rows advance from the
 * attacker.
 */
using static Movra.Game.TARGET_FILTER_TYPE;

namespace Movra.Game;

/// <summary>Finds the targets of skills and effects by the cells in which they stand.</summary>
public static class ObjectSearcher
{
    /// <summary>
    /// Rows are searched at full width: this reaches far to both sides, and the intersection with
    /// the candidates' bounds then trims it.
    /// </summary>
    private const int AllColumns = 100;

    private static BattleState Battle => GlobalManager.instance.currentBattleState!;

    public static List<SceneObject> FindXObjects(FindParam p) => FindXObjects(p, out _);

    /// <param name="xxzz">The area that was searched, reduced to the cells of the units that were found.</param>
    public static List<SceneObject> FindXObjects(FindParam p, out XXXZZ xxzz)
    {
        var candidates = UnitsOfCamp(p.attackerCamp, p.targetCamp);
        var refCell = GridManager.instance.GetGridPos(p.refPos);
        xxzz = GetArea(p.distanceType, refCell, GetDirection(p.attackerPos, refCell, p.self, p.attackerCamp),
            p.near, p.far, candidates);
        var found = new List<SceneObject>();
        foreach (var unit in candidates)
            if (unit != null && Qualifies(unit, p, xxzz))
                found.Add(unit);
        // Sorting matters only if a limit will cut the list, so a search with num 0 keeps the
        // order of the candidates.
        if (found.Count > 1 && p.num != 0)
            SortByFilter(found, p, refCell, xxzz.dir_z);
        // Runs before the cut, so that priority units survive it. Each match goes to the very
        // front, so later matches end up before earlier ones: [A, P1, B, P2] becomes [P2, P1, A,
        // B].
        for (var i = 0; i < found.Count; i++)
            if (HasPriority(found[i], p))
                MoveToFront(found, i);
        if (p.filter == MIDDLE && found.Count > 1)
            found = [found[found.Count / 2]];
        if (p.num > 0 && found.Count > p.num)
            found.RemoveRange(p.num, found.Count - p.num);
        xxzz = xxzz.Intersect(BoundsOf(found));
        return found;
    }

    /// <summary>
    /// Returns the units in a rectangle of cells around a point. If there are more than <paramref name="num"/>, chooses
    /// some at random.
    /// </summary>
    public static List<SceneObject> FindXObjectsByRect(
        string attackerCamp, TARGET_CAMP targetCamp, Vector3 refPos, int width, int length,
        Predicate<SceneObject>? pred = null, int num = 0, SceneObject? self = null) =>
        FindXObjectsByRect2(attackerCamp, targetCamp, refPos, width, length, pred, num, self, out _);

    public static List<SceneObject> FindXObjectsByRect2(
        string attackerCamp, TARGET_CAMP targetCamp, Vector3 refPos, int width, int length,
        Predicate<SceneObject>? pred, int num, SceneObject? self, out XXXZZ xxzz)
    {
        // The attacker's position equals the reference point here, so the row difference is 0 and
        // the direction comes from self or, without it, from the camp.
        var p = FindParam.Allocate();
        (p.self, p.attackerCamp, p.attackerPos, p.refPos, p.near, p.far) =
            (self, attackerCamp, refPos, refPos, width, length);
        p.targetCamp = targetCamp;
        p.num = num;
        // Here self only supplies the direction and isn't excluded from the results.
        p.includeSelf = true;
        p.distanceType = FindParam.DISTANCES_TYPE.RECT;
        p.pred = pred;
        var found = FindXObjects(p, out xxzz);
        // The object goes back to the pool and may be reused, so nothing may read p after this.
        // The returned list is separate from it.
        FindParam.Free(p);
        return found;
    }

    /// <summary>Calculates the area that a search would cover, without searching.</summary>
    public static void GetXXZZ(
        FindParam.DISTANCES_TYPE distanceType, Vector3 attackerPos, Vector3 ref_pos, string attackerCamp,
        TARGET_CAMP targetCamp, int near, int far, out XXXZZ xxzz)
    {
        var refCell = GridManager.instance.GetGridPos(ref_pos);
        xxzz = GetArea(distanceType, refCell, GetDirection(attackerPos, refCell, null, attackerCamp), near, far,
            UnitsOfCamp(attackerCamp, targetCamp));
    }

    private static XGridPos CellOf(SceneObject unit) => GridManager.instance.GetGridPos(unit.GetPosition());

    /// <summary>
    /// In the default case, the two comparisons have to agree to choose side a. If the attacker is
    /// on side b and targets its own team, false == true selects side b; if it targets the enemy,
    /// false == false selects side a. A missing formation gives an empty list.
    /// </summary>
    private static List<SceneObject?> UnitsOfCamp(string attackerCamp, TARGET_CAMP targetCamp) => targetCamp switch
    {
        TARGET_CAMP.CORPSE => Battle.GetCorpseList(),
        TARGET_CAMP.ENEMY_AND_SELF_TREAM => [.. Battle.AllUnits()],
        _ => (attackerCamp == Battle.aPlayerCamp == (targetCamp == TARGET_CAMP.MY_TREAM)
            ? Battle.aPlayerFormation
            : Battle.bPlayerFormation)?.GetHeros() ?? [],
    };

    /// <summary>
    /// An attacker in row 4 and a reference point in row 7 give 1, and the reverse gives -1. In the
    /// same row the sign is 0, so the facing of self decides, or else the camp's attack direction.
    /// </summary>
    private static int GetDirection(Vector3 attackerPos, XGridPos refCell, SceneObject? self, string attackerCamp) =>
        Math.Sign(refCell.z - GridManager.instance.GetGridPos(attackerPos).z) is var sign and not 0 ? sign
        : self != null ? GridManager.instance.GetDirZFactor(self) : GlobalManager.GetCampAttackDirFactor(attackerCamp);

    private static XXXZZ BoundsOf(IReadOnlyList<SceneObject?> units)
    {
        var bounds = XXXZZ.Empty;
        for (var i = 0; i < units.Count; i++)
            if (units[i] is { IsDestroyed: false } unit)
                bounds = bounds.Including(CellOf(unit));
        return bounds;
    }

    private static XXXZZ GetArea(FindParam.DISTANCES_TYPE type, XGridPos refCell, int direction, int near, int far,
        List<SceneObject?> candidates)
    {
        var bounds = BoundsOf(candidates) with { dir_z = direction };
        // The halves are integers: a width of 3 gives 3 / 2 = 1, so the columns x - 1 to x + 1.
        if (type == FindParam.DISTANCES_TYPE.RECT)
            return new XXXZZ(refCell.x - near / 2, refCell.z - far / 2, refCell.x + near / 2, refCell.z + far / 2,
                direction).Intersect(bounds);
        // Moves a range that would extend beyond the last unit back by the excess, so that it keeps its length.
        var depth = bounds.IsValid() ? Math.Max(0, direction * (bounds.rear.z - refCell.z)) : 0;
        // Depth is the number of rows from the reference point to the last candidate and is never
        // negative, which Math.Clamp needs for its upper limit.
        var end = Math.Clamp(far, 0, depth);
        // With near 2, far 4 and depth 3, end becomes 3 and begin 2 + 3 - 4 = 1, so three rows are
        // still searched.
        var begin = Math.Clamp(near + end - far, 0, end);
        // REAR starts at the last row and steps back. With the reference point in row 2, direction
        // 1 and depth 5, near 0 and far 1 cover rows 7 and 6.
        var (originRow, rowStep) = type == FindParam.DISTANCES_TYPE.REAR
            ? (refCell.z + direction * depth, -direction) : (refCell.z, direction);
        // The rows descend if the step is negative, so they are ordered below with Min and Max.
        var (a, b) = (originRow + rowStep * begin, originRow + rowStep * end);
        return new XXXZZ(refCell.x - AllColumns, Math.Min(a, b), refCell.x + AllColumns, Math.Max(a, b), direction)
            .Intersect(bounds);
    }

    private static bool Qualifies(SceneObject unit, FindParam p, XXXZZ area)
    {
        // Corpses skip these checks, so a search for them depends only on the area and the
        // predicate.
        if (p.targetCamp != TARGET_CAMP.CORPSE && (!unit.IsTrackable() || (unit == p.self && !p.includeSelf)))
            return false;
        var cell = CellOf(unit);
        // A negative far has to bypass the area, because GetArea clamps such a range to a single
        // row. A missing predicate gives null, which counts as a match.
        return (p.far < 0 || area.IsIn(cell.x, cell.z)) && p.pred?.Invoke(unit) != false;
    }

    /// <summary>
    /// A unit without the needed controller gives null, which matches neither comparison, so it has
    /// no priority.
    /// </summary>
    private static bool HasPriority(SceneObject unit, FindParam p) => p.priorityType switch
    {
        PRIORITY_TYPE.EFFECT_ID => unit.FindEffectController()?.GetEffectCount(p.priorityParams) > 0,
        PRIORITY_TYPE.HERO_TYPE => unit.FindPropController()?.GetString("hero_type") == p.priorityParams,
        _ => false,
    };

    private static void MoveToFront(List<SceneObject> list, int index)
    {
        var unit = list[index];
        list.RemoveAt(index);
        list.Insert(0, unit);
    }

    private static void SortByFilter(List<SceneObject> found, FindParam p, XGridPos refCell, int direction)
    {
        if (p.filter == RANDOM)
        {
            XUtil.ShuffleDefinite(found);
        }
        else if (p.num == 1)
        {
            // A single target needs only one pass instead of a sort. The strict comparison keeps
            // the earliest of equal units, as the stable sort would.
            var best = 0;
            for (var i = 1; i < found.Count; i++)
                if (Compare(found[best], found[i], p.filter, refCell, direction) > 0)
                    best = i;
            MoveToFront(found, best);
        }
        else
        {
            found.StableSort((a, b) => Compare(a, b, p.filter, refCell, direction));
        }
    }

    /// <summary>
    /// A negative result puts a first. Filters for a maximum swap the operands, so that the larger
    /// value comes first.
    /// </summary>
    private static int Compare(SceneObject a, SceneObject b, TARGET_FILTER_TYPE filter, XGridPos refCell, int direction)
    {
        switch (filter)
        {
            case CLOSET or MIDDLE:
                // Tuples compare rows first and columns only on a tie, so a unit 1 row and 3
                // columns away comes before one 2 rows away in the same column.
                return DistanceTo(a).CompareTo(DistanceTo(b));
            case FARTHEST:
                return DistanceTo(b).CompareTo(DistanceTo(a));
            case TREAM_ATTACKER_DIR_MAX_Z:
                // Puts the unit farthest along the direction first: with direction 1, a in row 5
                // and b in row 3 give 3 - 5 = -2.
                return direction * (CellOf(b).z - CellOf(a).z);
        }
        // Treats corpses as equal, because they have no combat values to compare.
        if (a.FindCombatController() is not { } x || b.FindCombatController() is not { } y)
            return 0;
        return filter switch
        {
            MAX_HP => y.GetHP().CompareTo(x.GetHP()),
            MIN_HP => x.GetHP().CompareTo(y.GetHP()),
            MAX_MAX_HP => y.GetMaxHP().CompareTo(x.GetMaxHP()),
            MIN_MAX_HP => x.GetMaxHP().CompareTo(y.GetMaxHP()),
            MAX_HP_PERCENT => HealthFraction(y).CompareTo(HealthFraction(x)),
            MIN_HP_PERCENT => HealthFraction(x).CompareTo(HealthFraction(y)),
            MAX_ATTACK => CompareProperty(y, x, "attack"),
            MAX_PHYSICAL_DEFENSE => CompareProperty(y, x, "physical_defense"),
            MIN_PHYSICAL_DEFENSE => CompareProperty(x, y, "physical_defense"),
            MAX_MAGICAL_DEFENSE => CompareProperty(y, x, "magical_defense"),
            MIN_MAGICAL_DEFENSE => CompareProperty(x, y, "magical_defense"),
            _ => 0,
        };

        (int Rows, int Columns) DistanceTo(SceneObject unit) =>
            (Math.Abs(CellOf(unit).z - refCell.z), Math.Abs(CellOf(unit).x - refCell.x));

        static float HealthFraction(CombatController unit) => (float)unit.GetHP() / unit.GetMaxHP();

        static int CompareProperty(CombatController first, CombatController second, string key) =>
            (int)(first.GetCombatProps().GetFloat(key) - second.GetCombatProps().GetFloat(key));
    }
}
