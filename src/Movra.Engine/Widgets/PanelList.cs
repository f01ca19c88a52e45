using System.Runtime.InteropServices;
using Movra.Engine.Drawing;

namespace Movra.Engine.Widgets;

/// <summary>
/// Keeps all active panels in drawing order. Before each drawing, updates them and assigns their render queues.
/// </summary>
public sealed class PanelList
{
    /// <summary>
    /// The distance between the render queues of consecutive batches. Effects among the widgets use the queues in
    /// between.
    /// </summary>
    private const int QueueStep = 4;

    private const int MaxRefreshRounds = 4;

    private readonly List<Panel> _panels = [];
    private readonly List<Occluder> _occluders = [];
    private bool _orderChanged;

    public PanelList()
    {
        // Creates the layout service first, so that it updates the layout before this class refreshes the panels.
        _ = WidgetLayout.Current;
        GameHost.Current.Drawing += Refresh;
    }

    public static PanelList Current => GameHost.Current.GetService<PanelList>();

    /// <summary>All active panels, from back to front.</summary>
    public IReadOnlyList<Panel> Panels
    {
        get
        {
            Sort();
            return _panels;
        }
    }

    internal void Add(Panel panel)
    {
        _panels.Add(panel);
        _orderChanged = true;
    }

    internal void Remove(Panel panel) => _panels.Remove(panel);

    internal void Add(Occluder occluder) => _occluders.Add(occluder);

    internal void Remove(Occluder occluder)
    {
        _occluders.Remove(occluder);
        SceneRenderer.Current.Occluder = null;
    }

    internal void MarkOrderChanged() => _orderChanged = true;

    private void Refresh()
    {
        if (!GameHost.Current.HasWindow)
            return;
        Sort();
        // Repeats the update while the glyph atlas changes, because texts that were updated earlier then have outdated
        // glyphs.
        for (var round = 0; round < MaxRefreshRounds; round++)
        {
            var atlasVersion = GlyphAtlas.Current.Version;
            foreach (var panel in CollectionsMarshal.AsSpan(_panels))
                panel.Refresh();
            if (GlyphAtlas.Current.Version == atlasVersion)
                break;
        }
        var queue = Panel.LowestQueue;
        foreach (var panel in CollectionsMarshal.AsSpan(_panels))
            queue = panel.AssignQueues(queue, QueueStep);
        SceneRenderer.Current.Occluder = FindFrontOccluder();
    }

    private (Camera Camera, int Queue)? FindFrontOccluder()
    {
        (Camera Camera, int Queue)? front = null;
        foreach (var occluder in _occluders)
            if (occluder.FindCoverage() is { } found && (front is not { } other || found.Queue > other.Queue))
                front = found;
        return front;
    }

    private void Sort()
    {
        if (!_orderChanged)
            return;
        _orderChanged = false;
        foreach (var panel in _panels)
            panel.RecordTreePosition();
        _panels.Sort(Panel.ByDrawingOrder);
    }
}
