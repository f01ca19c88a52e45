namespace Movra.Engine.Widgets;

/// <summary>
/// Gives another widget a different colour while this object is shown. For example, a tab's name can change its colour
/// while the tab's page is shown.
/// </summary>
public sealed class ShownTint : Component
{
    public Widget? Target { get; set; }

    public Color Shown { get; set; } = Color.White;

    public Color Hidden { get; set; } = Color.White;

    protected internal override void OnEnabled() => Tint(Shown);

    protected internal override void OnDisabled() => Tint(Hidden);

    private void Tint(Color color)
    {
        if (Target != null)
            Target.Color = color;
    }
}
