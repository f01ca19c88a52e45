namespace Movra.Game;

/// <summary>
/// A box on the battlefield. It opens once, by itself or at a tap, and goes back to its pool soon after.
/// </summary>
public abstract class BoxController : XBattleSmartBehaviour, IClickReceiver
{
    protected const float m_keepTime = 1.5f;

    private const float OpenSeconds = 3;

    // Units carry this component too, and have nothing to open.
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

    /// <summary>Begins a new use.</summary>
    protected void Close()
    {
        // The battle steps no boxes.
        isAutoUpdate = m_isClosed = true;
        Lid?.SetOpen(false);
    }

    protected abstract void OnOpened();
}
