namespace Movra.Game;

/// <summary>
/// The parameters of a search with <see cref="ObjectSearcher"/>. Callers of <see cref="Allocate"/> have to call <see
/// cref="Free"/> after the search.
/// </summary>
public sealed class FindParam : IResetable
{
    private static readonly SimplePool<FindParam> s_pool = new();

    public FindParam() => Reset();

    public enum DISTANCES_TYPE
    {
        /// <summary>Searches a range of rows ahead of the reference point.</summary>
        DIRECTION = 0,

        /// <summary>
        /// Searches a range of rows, counted from the farthest unit back towards the reference point.
        /// </summary>
        REAR = 1,
        RECT = 2,
    }

    public Vector3 attackerPos { get; set; }

    /// <summary>The reference point, from which distances are measured.</summary>
    public Vector3 refPos { get; set; }

    /// <summary>The nearest row to search. If <see cref="distanceType"/> is RECT, the width of the rectangle.</summary>
    public int near { get; set; }

    /// <summary>
    /// The farthest row to search, or any negative number for the whole battlefield. If <see cref="distanceType"/> is
    /// RECT, the length of the rectangle.
    /// </summary>
    public int far { get; set; }

    /// <summary>The maximum number of units to return. With 0, all of them are returned, unsorted.</summary>
    public int num { get; set; }

    public SceneObject? self { get; set; }

    public string attackerCamp { get; set; } = "";

    public TARGET_CAMP targetCamp { get; set; }

    public TARGET_FILTER_TYPE filter { get; set; }

    public bool includeSelf { get; set; }

    public Predicate<SceneObject>? pred { get; set; }

    public DISTANCES_TYPE distanceType { get; set; }

    public PRIORITY_TYPE priorityType { get; set; }

    /// <summary>The effect id or hero type that <see cref="priorityType"/> refers to.</summary>
    public string priorityParams { get; set; } = "";

    public static FindParam Allocate() => s_pool.Allocate();

    public static void Free(FindParam p) => s_pool.Free(p);

    public void Reset()
    {
        attackerPos = refPos = Vector3.Zero;
        near = 0;
        far = -1;
        num = 0;
        self = null;
        includeSelf = false;
        pred = null;
        attackerCamp = priorityParams = "";
        targetCamp = default;
        filter = default;
        distanceType = default;
        priorityType = default;
    }
}
