namespace Movra.Game;

/// <summary>What the screens about the lord reach for.</summary>
public abstract class LordScreen : ActorScreen
{
    protected static EquipController Equipment => Player.Need<EquipController>();
    protected static GemController Gems => Player.Need<GemController>();

    protected void Rewind(string child) => xSubObject(child).GetComponentInParent<ScrollView>()?.ResetPosition();

    /// <summary>As <see cref="ActorScreen.RedrawOn"/>, for red points.</summary>
    protected void RedrawOnPoints(Action draw, params ReadOnlySpan<string> nodes)
    {
        foreach (var node in nodes)
            Points.SetEventListener(node, this, _ => RedrawSoon(draw));
    }
}
