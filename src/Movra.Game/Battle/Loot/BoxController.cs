namespace Movra.Game;

/// <summary>
/// A box on the battlefield. It opens once, by itself or when tapped, and returns to its pool soon after.
/// </summary>
public abstract class BoxController : XBattleSmartBehaviour, IClickReceiver
{
    protected const float m_keepTime = 1.5f;

    private const float OpenSeconds = 3;

    // Stays false for units, which carry this component too but have nothing to open.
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
        // Boxes update themselves, because the battle doesn't update them.
        isAutoUpdate = m_isClosed = true;
        Lid?.SetOpen(false);
    }

    protected abstract void OnOpened();
}
