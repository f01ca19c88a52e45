using System.Runtime.CompilerServices;

namespace Movra.Game;

/// <summary>Finds the living units of a camp near a point.</summary>
public class SearchManager : XSmartBehaviour
{
    // Bit flags for the types of units.
    public const int Trees = 1;
    public const int Fences = 2;
    public const int Towers = 4;
    public const int Monsters = 8;
    public const int Heroes = 16;

    public static SearchManager instance { get; private set; } = null!;

    public int xobjectLayerMask { get; } = Layers.GetMask("XObject", "Tower", "Fence");

    public int treeLayerMask { get; } = Layers.GetMask("Tree");

    /// <summary>
    /// Returns the matching units, or null if there are none. If there are more than requested, returns only the
    /// nearest, in order of distance.
    /// </summary>
    public List<SceneObject>? FindTarget(SearchContext cxt)
    {
        List<SceneObject>? found = null;
        foreach (var collider in PhysicsWorld.Current.OverlapSphere(cxt.pos, cxt.radius + CombatController.MaxGirth,
            cxt.layerMask))
            if (collider.Object.GetComponentInParent<CombatController>() is { } combat && combat.camp == cxt.camp
                && Qualifies(combat, cxt) && found?.Contains(combat.Object) != true)
                (found ??= []).Add(combat.Object);
        if (found is not null && cxt.targetNum > 0 && found.Count > cxt.targetNum)
            KeepNearest(found, cxt.pos, cxt.targetNum);
        return found;
    }

    /// <summary>
    /// Returns the nearest matching unit, or null. Units search in every step, so this method doesn't allocate a list.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public SceneObject? FindNearest(SearchContext cxt)
    {
        var nearest = (SceneObject?)null;
        var min = float.MaxValue;
        foreach (var collider in PhysicsWorld.Current.OverlapSphere(cxt.pos, cxt.radius + CombatController.MaxGirth,
            cxt.layerMask))
            if (collider.Object.GetComponentInParent<CombatController>() is { } combat && combat.camp == cxt.camp
                && Vector3.DistanceSquared(combat.Transform.Position, cxt.pos) is var distance && distance < min
                && Qualifies(combat, cxt))
                (nearest, min) = (combat.Object, distance);
        return nearest;
    }

    protected override void OnCreated() => instance = this;

    private static void KeepNearest(List<SceneObject> found, Vector3 pos, int count)
    {
        found.StableSort((a, b) =>
            Vector3.DistanceSquared(a.GetPosition(), pos).CompareTo(Vector3.DistanceSquared(b.GetPosition(), pos)));
        found.RemoveRange(count, found.Count - count);
    }

    private static bool Qualifies(CombatController combat, in SearchContext cxt)
    {
        var unit = combat.Object;
        if (unit.IsDead() || !unit.IsTrackable()
            || (cxt.objType > 0 && (GetTypeFlag(unit.GetPropController()) & ~cxt.objType) != 0))
            return false;
        var offset = unit.GetPosition() - cxt.pos;
        return offset.Length() <= cxt.radius + combat.girth
            && (cxt.angle <= 0 || Vectors.Angle(cxt.forward, offset) <= cxt.angle / 2);
    }

    // Checks for heroes first, because their monster type is "common" too.
    private static int GetTypeFlag(PropController unit) =>
        unit.GetString("type") == "hero" ? Heroes : unit.GetString("monster_type") switch
        {
            "tree" => Trees,
            "fence" => Fences,
            "tower" => Towers,
            "common" => Monsters,
            _ => 0,
        };

    /// <summary>The conditions of a search.</summary>
    public struct SearchContext
    {
        public Vector3 pos { get; set; }

        public Vector3 forward { get; set; }

        /// <summary>The maximum number of units to return; 0 for all.</summary>
        public int targetNum { get; set; }

        public string camp { get; set; }

        public float radius { get; set; }

        /// <summary>The types of units to find, as bit flags; 0 for all types.</summary>
        public int objType { get; set; }

        /// <summary>The angle of view in degrees; 0 to search in all directions.</summary>
        public float angle { get; set; }

        public int layerMask { get; set; }
    }
}
