using static Movra.Game.TARGET_FILTER_TYPE;

namespace Movra.Game;

/// <summary>Finds the targets of skills and effects by the cells in which they stand.</summary>
public static class ObjectSearcher
{
    private const int AnyColumn = 100;

    private static BattleState Battle => GlobalManager.instance.currentBattleState!;

    public static List<SceneObject> FindXObjects(FindParam p) => FindXObjects(p, out _);

    /// <param name="xxzz">The area that was searched, reduced to the cells of the units that were found.</param>
    public static List<SceneObject> FindXObjects(FindParam p, out XXXZZ xxzz)
    {
        var camp = UnitsOfCamp(p.attackerCamp, p.targetCamp);
        var from = GridManager.instance.GetGridPos(p.refPos);
        xxzz = GetArea(p.distanceType, from, GetDirection(p.attackerPos, from, p.self, p.attackerCamp), p.near, p.far,
            camp);
        var found = new List<SceneObject>();
        foreach (var unit in camp)
            if (unit != null && Qualifies(unit, p, xxzz))
                found.Add(unit);
        if (found.Count > 1 && p.num != 0)
            SortByFilter(found, p, from, xxzz.dir_z);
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
        var p = FindParam.Allocate();
        (p.self, p.attackerCamp, p.attackerPos, p.refPos, p.near, p.far) =
            (self, attackerCamp, refPos, refPos, width, length);
        p.targetCamp = targetCamp;
        p.num = num;
        p.includeSelf = true;
        p.distanceType = FindParam.DISTANCES_TYPE.RECT;
        p.pred = pred;
        var found = FindXObjects(p, out xxzz);
        FindParam.Free(p);
        return found;
    }

    /// <summary>Calculates the area that a search would cover, without searching.</summary>
    public static void GetXXZZ(
        FindParam.DISTANCES_TYPE distanceType, Vector3 attackerPos, Vector3 ref_pos, string attackerCamp,
        TARGET_CAMP targetCamp, int near, int far, out XXXZZ xxzz)
    {
        var from = GridManager.instance.GetGridPos(ref_pos);
        xxzz = GetArea(distanceType, from, GetDirection(attackerPos, from, null, attackerCamp), near, far,
            UnitsOfCamp(attackerCamp, targetCamp));
    }

    private static XGridPos CellOf(SceneObject unit) => GridManager.instance.GetGridPos(unit.GetPosition());

    private static List<SceneObject?> UnitsOfCamp(string attackerCamp, TARGET_CAMP targetCamp) => targetCamp switch
    {
        TARGET_CAMP.CORPSE => Battle.GetCorpseList(),
        TARGET_CAMP.ENEMY_AND_SELF_TREAM => [.. Battle.AllUnits()],
        _ => (attackerCamp == Battle.aPlayerCamp == (targetCamp == TARGET_CAMP.MY_TREAM)
            ? Battle.aPlayerFormation
            : Battle.bPlayerFormation)?.GetHeros() ?? [],
    };

    private static int GetDirection(Vector3 attackerPos, XGridPos from, SceneObject? self, string attackerCamp) =>
        Math.Sign(from.z - GridManager.instance.GetGridPos(attackerPos).z) is var sign and not 0 ? sign
        : self != null ? GridManager.instance.GetDirZFactor(self) : GlobalManager.GetCampAttackDirFactor(attackerCamp);

    private static XXXZZ BoundsOf(IReadOnlyList<SceneObject?> units)
    {
        var bounds = XXXZZ.Empty;
        for (var i = 0; i < units.Count; i++)
            if (units[i] is { IsDestroyed: false } unit)
                bounds = bounds.Including(CellOf(unit));
        return bounds;
    }

    private static XXXZZ GetArea(FindParam.DISTANCES_TYPE type, XGridPos from, int dir, int near, int far,
        List<SceneObject?> camp)
    {
        var bounds = BoundsOf(camp) with { dir_z = dir };
        if (type == FindParam.DISTANCES_TYPE.RECT)
            return new XXXZZ(from.x - near / 2, from.z - far / 2, from.x + near / 2, from.z + far / 2,
                dir).Intersect(bounds);
        // A range that would extend beyond the last unit is moved back and keeps its length.
        var depth = bounds.IsValid() ? Math.Max(0, dir * (bounds.rear.z - from.z)) : 0;
        var end = Math.Clamp(far, 0, depth);
        var begin = Math.Clamp(near + end - far, 0, end);
        var (origin, step) = type == FindParam.DISTANCES_TYPE.REAR ? (from.z + dir * depth, -dir) : (from.z, dir);
        var (a, b) = (origin + step * begin, origin + step * end);
        return new XXXZZ(from.x - AnyColumn, Math.Min(a, b), from.x + AnyColumn, Math.Max(a, b), dir).Intersect(bounds);
    }

    private static bool Qualifies(SceneObject unit, FindParam p, XXXZZ area)
    {
        if (p.targetCamp != TARGET_CAMP.CORPSE && (!unit.IsTrackable() || (unit == p.self && !p.includeSelf)))
            return false;
        var cell = CellOf(unit);
        return (p.far < 0 || area.IsIn(cell.x, cell.z)) && p.pred?.Invoke(unit) != false;
    }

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

    private static void SortByFilter(List<SceneObject> found, FindParam p, XGridPos from, int dir)
    {
        if (p.filter == RANDOM)
        {
            XUtil.ShuffleDefinite(found);
        }
        else if (p.num == 1)
        {
            var best = 0;
            for (var i = 1; i < found.Count; i++)
                if (Compare(found[best], found[i], p.filter, from, dir) > 0)
                    best = i;
            MoveToFront(found, best);
        }
        else
        {
            found.StableSort((a, b) => Compare(a, b, p.filter, from, dir));
        }
    }

    private static int Compare(SceneObject a, SceneObject b, TARGET_FILTER_TYPE filter, XGridPos from, int dir)
    {
        switch (filter)
        {
            case CLOSET or MIDDLE:
                return DistanceTo(a).CompareTo(DistanceTo(b));
            case FARTHEST:
                return DistanceTo(b).CompareTo(DistanceTo(a));
            case TREAM_ATTACKER_DIR_MAX_Z:
                return dir * (CellOf(b).z - CellOf(a).z);
        }
        // Corpses have no combat values to compare.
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
            (Math.Abs(CellOf(unit).z - from.z), Math.Abs(CellOf(unit).x - from.x));

        static float HealthFraction(CombatController unit) => (float)unit.GetHP() / unit.GetMaxHP();

        static int CompareProperty(CombatController first, CombatController second, string key) =>
            (int)(first.GetCombatProps().GetFloat(key) - second.GetCombatProps().GetFloat(key));
    }
}
