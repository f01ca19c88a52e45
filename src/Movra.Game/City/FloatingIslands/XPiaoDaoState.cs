namespace Movra.Game;

/// <summary>
/// An island that floats off the coast until it is pulled in. On its way it sinks to the height of the city's ground.
/// </summary>
public sealed class XPiaoDaoState : XSmartBehaviour
{
    public enum Tile_State
    {
        Hide = 0,
        Unlock = 1,
        ShowUnlock = 2,
        AutoFillGold = 3,
        PiaoDaoMegering = 4,
    }

    public Tile_State m_tile_state { get; private set; }

    /// <summary>Offset from the island's initial position to its dock, in the map's coordinates.</summary>
    public Vector3 way { get; set; }

    public float m_duration { get; set; } = 15;

    private static EventController Events => GlobalManager.instance.eventService;

    protected override void OnStart() => Events.SetEventListener("PiaoDaoHeBingStart", this, OnPiaoDaoHeBingStart);

    private void OnPiaoDaoHeBingStart(XEvent e)
    {
        if (e.ps.GetString("id") != Object.Name || m_tile_state == Tile_State.PiaoDaoMegering)
            return;
        m_tile_state = Tile_State.PiaoDaoMegering;
        Tween.LocalPosition(Object.Need("Tile"), Vector3.Zero, m_duration).Ease(Easing.InQuad);
        Tween.LocalPosition(Object, Transform.LocalPosition + way, m_duration).Ease(Easing.Linear)
            .Then(() => Events.FireEvent("PiaoDaoHeBingEnd", JsonTree.Create("id", Object.Name)));
    }
}
