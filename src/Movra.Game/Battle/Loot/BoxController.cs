namespace Movra.Game;

/// <summary>
/// A box on the battlefield. It opens once, by itself or when tapped, and returns to its pool soon after.
/// </summary>
public abstract class BoxController : XBattleSmartBehaviour, IClickReceiver
{
    protected const float AutoOpenSeconds = 1.5f;

    private const float OpenSeconds = 3;

    // Stays false on units. They have this component too, but nothing to open.
    private bool m_isClosed;

    protected ChestLid? Lid => Object.GetComponentInChildren<ChestLid>();

    public void OpenBox()
    {
        if (!m_isClosed)
            return;
        m_isClosed = false;
        Lid?.SetOpen(true);
        OnOpened();
        ResourceObjectPool.instance.Free(Object, OpenSeconds);
    }

    public void OnClick() => OpenBox();

    /// <summary>Closes the box and prepares it for its next use.</summary>
    protected void Close()
    {
        // Updates the box in every frame, because the battle doesn't update it.
        isAutoUpdate = m_isClosed = true;
        Lid?.SetOpen(false);
    }

    protected abstract void OnOpened();
}
