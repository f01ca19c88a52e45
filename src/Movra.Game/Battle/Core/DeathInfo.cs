namespace Movra.Game;

/// <summary>
/// Sent with the event "reborn" when a unit dies. An effect that is going to revive the unit sets both properties.
/// </summary>
public sealed class DeathInfo : IResetable
{
    private static readonly SimplePool<DeathInfo> s_pool = new();

    public bool isReborn { get; set; }

    public JsonTree? ps { get; set; }

    public static DeathInfo Allocate() => s_pool.Allocate();

    public static void Free(DeathInfo info) => s_pool.Free(info);

    public void Reset() => (isReborn, ps) = (false, null);
}
