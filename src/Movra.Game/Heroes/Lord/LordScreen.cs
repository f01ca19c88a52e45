namespace Movra.Game;

/// <summary>What the screens about the lord reach for.</summary>
public abstract class LordScreen : ActorScreen
{
    protected static EquipController Equipment => Player.Need<EquipController>();
    protected static GemController Gems => Player.Need<GemController>();

    protected void ScrollToStart(string child) => xSubObject(child).GetComponentInParent<ScrollView>()?.ResetPosition();

    /// <summary>As <see cref="ActorScreen.RedrawOn"/>, for red points.</summary>
    protected void RedrawOnRedPoints(Action draw, params ReadOnlySpan<string> nodes)
    {
        foreach (var node in nodes)
            RedPoints.SetEventListener(node, this, _ => RedrawSoon(draw));
    }
}
