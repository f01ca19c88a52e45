namespace Movra.Game;

/// <summary>A question for <see cref="ObjectSearcher"/>. Whoever allocates one frees it.</summary>
public sealed class FindParam : IResetable
{
    private static readonly SimplePool<FindParam> s_pool = new();

    public FindParam() => Reset();

    public enum DISTANCES_TYPE
    {
        /// <summary>Rows ahead of the reference.</summary>
        DIRECTION = 0,

        /// <summary>Rows back from the last unit.</summary>
        REAR = 1,
        RECT = 2,
    }

    public Vector3 attackerPos { get; set; }

    /// <summary>From where it is measured.</summary>
    public Vector3 refPos { get; set; }

    /// <summary>The nearest row; of a rectangle, its width.</summary>
    public int near { get; set; }

    /// <summary>The farthest row; of a rectangle, its length. Below 0 for everywhere.</summary>
    public int far { get; set; }

    /// <summary>At most so many; 0 for all, in their own order.</summary>
    public int num { get; set; }

    public SceneObject? self { get; set; }

    public string attackerCamp { get; set; } = "";

    public TARGET_CAMP targetCamp { get; set; }

    public TARGET_FILTER_TYPE filter { get; set; }

    public bool includeSelf { get; set; }

    public Predicate<SceneObject>? pred { get; set; }

    public DISTANCES_TYPE distanceType { get; set; }

    public PRIORITY_TYPE priorityType { get; set; }

    /// <summary>The effect id or the hero type.</summary>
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
