namespace Movra.Game;

/// <summary>A box that flies to the scene's "BoxSpawnPointEnd".</summary>
public sealed class ExploreBoxController : BoxController
{
    private const float Speed = 20;
    private const float Spread = 4;

    private CsCallbackFunc? m_onOpened;

    /// <param name="isAutoOpen">Whether the box opens when it lands instead of waiting for a tap.</param>
    public void Init(bool isAutoOpen, CsCallbackFunc? cb)
    {
        m_onOpened = cb;
        Close();
        var goal = (GlobalManager.instance.FindObject("BoxSpawnPointEnd") ?? Object).GetPosition();
        var flight = Tween.PositionAtSpeed(Object,
            goal + Vector3.UnitZ * GlobalManager.GetRandomRange(-Spread, Spread), Speed);
        flight.Ease(Easing.Linear);
        if (isAutoOpen)
            flight.Then(OpenBox);
    }

    protected override void OnOpened() => m_onOpened?.Invoke(XEvent.Create("exploreBox", "box", Object));
}
