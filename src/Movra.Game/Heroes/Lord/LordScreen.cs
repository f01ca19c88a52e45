namespace Movra.Game;

/// <summary>Base class of the screens about the lord, with shortcuts to the controllers that they use.</summary>
public abstract class LordScreen : ActorScreen
{
    protected static EquipController Equipment => Player.Need<EquipController>();
    protected static GemController Gems => Player.Need<GemController>();

    protected void ScrollToStart(string child) => xSubObject(child).GetComponentInParent<ScrollView>()?.ResetPosition();

    /// <summary>Redraws the screen soon after one of the badges with the given keys has changed.</summary>
    protected void RedrawOnRedPoints(Action draw, params ReadOnlySpan<string> redPointKeys)
    {
        foreach (var key in redPointKeys)
            RedPoints.SetEventListener(key, this, _ => RedrawSoon(draw));
    }
}
