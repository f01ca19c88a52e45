namespace Movra.Game;

/// <summary>Keeps a widget as high as its content, within limits: a window or a scrolled list with little to show leaves no empty room.</summary>
public sealed class XFitHeight : Component
{
    private XFitHeight[] m_inner = [];

    public Widget? Content { get; set; }

    /// <summary>What is fitted; the widget on this object unless another is named.</summary>
    public Widget? Target { get; set; }

    /// <summary>Units that it is higher than the content.</summary>
    public int Extra { get; set; }

    public int Least { get; set; }

    public int Most { get; set; } = int.MaxValue;

    /// <summary>A centred window keeps its upper edge where it is at its highest, so that its tabs stay under the pointer.</summary>
    public bool KeepsTop { get; set; }

    protected override void OnStarted() => m_inner = [.. Object.GetComponentsInChildren<XFitHeight>().Where(inner => inner != this)];

    protected override void OnLateFrame()
    {
        // From the inside out, or the window would follow a frame late.
        foreach (var inner in m_inner)
            inner.Fit();
        Fit();
    }

    private void Fit()
    {
        if (Content == null || !Object.ActiveInHierarchy)
            return;
        Target ??= Object.GetComponent<Widget>()!;
        WidgetTree.Settle(Content.Object);
        var height = Math.Clamp(Content.Height + Extra, Least, Most);
        if (height == Target.Height)
            return;
        Target.Height = height;
        if (KeepsTop)
            Target.Middle = (Most - height) / 2;
    }
}
