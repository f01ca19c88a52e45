namespace Movra.Game;

/// <summary>The light that is shown for a second when a city moves to another position on the world map.</summary>
public sealed class XTransferFx : XUIBehaviour
{
    private double m_endTime = double.MaxValue;

    public void Init() => m_endTime = Time.Now + 1;

    protected override void OnLogicFrameUpdate()
    {
        if (Time.Now > m_endTime)
            Destroy(Object);
    }
}
